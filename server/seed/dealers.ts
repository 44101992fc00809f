/*
 * Gives the brand a set of dealers spread over many provinces, opens stores for some of them and
 * assigns staff to provinces. The table's dealers are inserted first under fixed ids, since the
 * stores name their dealer by id. Dealers that come from passed links, and the stores, go through
 * the model's own functions, acting as a person at a past time. The province rules stand apart and
 * use nothing from the earlier steps.
 */
import type { Seeding } from '../frame/api'
import { day, daysFrom, stamp } from '../frame/time'
import { actingAt } from '../model/acting'
import { openStore, setStoreEnabled } from '../model/dealer-stores'
import { admitDealer, dealers, provinceRules } from '../model/dealers'
import { LinkAudit, links } from '../model/links'
import { people } from '../model/organisation'
import { bankAccounts } from '../model/wallet-flows'
import { brand, supplier } from './organisation'

/**
 * The code reads person 30 and the passed links, so the seeds that lay those out have to come
 * before this one.
 */
export const after = ['organisation', 'links', 'downstream-stores', 'special-companies']

/** The dealer of the demonstration store, and one who lives on credit. */
export const demoDealer = 5
export const creditDealer = 6

// Their ids count up from that of the demonstration dealer.
const added: [name: string, area_id: number, address: string, sale_id: number][] = [
  ['示范经销商', 330106, '古墩路701号建材家居广场2楼B216', 5],
  ['甲经销商', 440106, '黄埔大道中309号羊城创意园3栋', 5],
  ['宁波甬江建材有限公司', 330212, '宁穿路1288号现代商城A区15号', 15],
  ['苏州吴中恒美装饰材料商行', 320506, '东吴南路388号', 16],
  ['南京金陵美居贸易有限公司', 320114, '卡子门大街29号', 16],
  ['合肥徽风家居', 340111, '南二环路3818号', 101],
  ['佛山市顺德区乐从镇鸿运来家居建材连锁经营管理有限公司', 440606, '乐从大道南168号国际博览中心五楼', 5],
  ['武汉江城地材', 420104, '解放大道21号', 102],
  ['成都锦官木业有限公司', 510107, '佳灵路9号', 103],
  ['长沙湘润建材', 430111, '万家丽中路三段36号', 104],
  ['济南泉城涂装材料经营部', 370105, '北园大街405号', 105],
  ['郑州中原好饰家', 410104, '郑汴路118号', 106],
  ['福州榕树湾装饰材料有限公司', 350104, '建新北路152号', 107],
  ['西安长安雅居', 610112, '太华北路180号', 108],
  ['温州瓯越建材商行', 330302, '车站大道577号', 15],
  ['南昌赣江家居材料', 360103, '', 21],
  ['昆明春城美家建材有限公司', 530111, '广福路3888号', 109],
]

/**
 * A dealer_id here is demoDealer plus the place in the table above: 7 is the third row, 11 the
 * seventh. Inserting a row higher up would move these stores to other dealers.
 */
const stores: [dealer_id: number, name: string, shop_name: string, area_id: number, address: string][] = [
  [creditDealer, '广州甲家建材有限公司', '广州天河体验店', 440106, '黄埔大道中309号首层'],
  [creditDealer, '广州甲家建材番禺分公司', '番禺大石店', 440113, '迎宾路吉盛家居广场B馆2楼'],
  [7, '宁波甬江建材有限公司', '宁波鄞州现代商城店', 330212, '宁穿路1288号A区15号'],
  [
    11,
    '佛山鸿运来家居有限公司',
    '顺德乐从国际博览中心五楼全屋地板墙面一站式旗舰店',
    440606,
    '乐从大道南168号',
  ],
]
/**
 * Compared with shop_name, so it must repeat one of the shop names above exactly. If the two drift
 * apart, no store ends up disabled.
 */
const disabledStore = '番禺大石店'

const staffByProvince = {
  440000: [5],
  330000: [15],
  320000: [16, 101],
  310000: [18],
  510000: [103, 104, 105],
}

/**
 * The codes nest by digits, so the remainders give the wider regions: 330106 less 106 is province
 * 330000, and less 6 is city 330100.
 */
const regionOf = (area_id: number) => ({
  province_id: area_id - (area_id % 10_000),
  city_id: area_id - (area_id % 100),
  area_id,
})

export default ({ db, now, picture }: Seeding): void => {
  bankAccounts(db).insert({ id: 1, company_id: brand, name: '示范品牌账户' })
  bankAccounts(db).insert({ id: 2, company_id: supplier, name: '示范供货账户' })

  added.forEach(([name, area_id, address, sale_id], place) => {
    const id = demoDealer + place
    // The first two stand at the top of the list, which shows the latest first.
    const created = daysFrom(now, -410 - place * 9, '09:30')
    // The demonstration dealer shares the phone of person 30, who must exist by now. The others
    // get four last digits from their id, 6222 for id 6. Every fourth row has no third_id; the
    // first two get KH2100 and KH2107.
    dealers(db).insert({
      ...{ id, name, address, sale_id, ...regionOf(area_id) },
      company_id: brand,
      linked_company_id: 0,
      third_id: place % 4 === 3 ? '' : `KH${2100 + place * 7}`,
      phone: id === demoDealer ? people(db).get(30)!.phone : `1370571${6000 + id * 37}`,
      contract_start_time: day(created),
      contract_end_time: day(daysFrom(created, 730)),
      user_id: place % 3 ? 18 : 7,
      created_at: stamp(created),
    })
  })

  // The filter looks at the audit status alone, so a link that passed but is no longer in force is
  // admitted too.
  for (const link of links(db).list({ audit_status: LinkAudit.passed }))
    admitDealer(actingAt(db, link.approver_user_id, link.authorize_time), link)

  stores.forEach(([dealer_id, name, shop_name, area_id, address], place) => {
    const dealer = dealers(db).get(dealer_id)!
    // Stores open 405 to 408 days ago, after the dealers they belong to, the youngest of which
    // dates from 410 days ago.
    const acting = actingAt(db, 7, stamp(daysFrom(now, -405 - place, '15:00')))
    const profile = {
      name,
      shop_name,
      address,
      industry_id: 10,
      shop_facade_path: picture('shop', place + 1),
    }
    const store = openStore(acting, dealer, { ...profile, ...regionOf(area_id) })
    setStoreEnabled(acting, dealer, store, shop_name !== disabledStore)
  })

  // Object keys come back as text, hence Number. Integer-like keys are also walked in ascending
  // order, so 310000 is inserted first, not 440000.
  for (const [province, user_ids] of Object.entries(staffByProvince))
    provinceRules(db).insert({ company_id: brand, province_id: Number(province), user_ids })
}
