/*
 * Enters the communities of the two companies, which leads and customers later take as their
 * addresses. Each row goes through `add`, which derives the province and city from the area code.
 */
import type { Seeding } from '../frame/api'
import { communities } from '../model/communities'
import { brand, store } from './organisation'

export const after = ['organisation']

const minhang = 310112
const pudong = 310115
const xuhui = 310104
const westLake = 330106

/**
 * The ids 61, 81 and 82 are fixed because other seeds refer to them by number; the rest are left
 * to `insert`.
 */
const brands: [name: string, address: string, area_id: number, id?: number][] = [
  ['阳光小区', '阳光路1号', minhang, 61],
  ['花园小区', '花园路1号', minhang, 81],
  ['湖滨小区', '湖滨路18号', minhang, 82],
  ['绿地香颂', '银都路3588弄', minhang],
  ['万科城市花园', '七莘路3333号', minhang],
  ['保利天悦花园三期', '瑞宁路399弄', xuhui],
  ['中海御景熙岸', '御桥路1751弄', pudong],
  ['仁恒河滨城', '丁香路1599弄', pudong],
  ['春申景城', '兴梅路1199弄', minhang],
  ['上海康城', '莘松路958弄', minhang],
  ['金地天境', '高技路655弄', minhang],
  ['名都新城', '名都路58弄', minhang],
  ['古美八村', '平吉路88弄', minhang],
  ['浦江华侨城纯水岸滨江别墅区（东苑）', '浦星公路800号，近江柳路，从东门进', minhang],
  ['莘城苑', '珠城路99弄', minhang],
  ['静安新城', '漕宝路1467弄', minhang],
  ['马桥镇民主村', '银春路2200号', minhang],
  ['锦绣江南', '金汇南路301弄', minhang],
  ['水清三村', '水清路999弄', minhang],
  ['大华锦绣华城', '成山路1488弄', pudong],
  ['田林十二村', '田林路65弄', xuhui],
]

const stores = [
  ['翠苑四区', '文一路298号'],
  ['西溪蝶园', '文二西路698号'],
  ['三墩颐景园', '古墩路1099号'],
  ['桂花城', '文三西路499号'],
] as const

export default ({ db }: Seeding): void => {
  // Cuts off the last digits of the code: 310112 gives province 310000 and city 310100.
  const add = (company_id: number, name: string, address: string, area_id: number, id?: number) =>
    communities(db).insert({
      id,
      company_id,
      name,
      address,
      province_id: area_id - (area_id % 10_000),
      city_id: area_id - (area_id % 100),
      area_id,
    })
  // The tuple is spread into the parameters, so its order has to match that of `add`.
  for (const community of brands) add(brand, ...community)
  for (const [name, address] of stores) add(store, name, address, westLake)
}
