import type { PageData } from '../../src/store/records/common'
import type { DealerRegionPolicy, DistributorRecord } from '../../src/store/records/dealers'
import { refuse, type Api } from '../frame/api'
import { latestFirst, mapPage, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { dealerRecord } from '../model/dealer-replies'
import {
  dealerRegion,
  dealers,
  ownDealer,
  provinceRules,
  provinceStaff,
  storeName,
  storesOf,
  type Dealer,
} from '../model/dealers'
import { checkColleagues, colleague } from '../model/organisation'
import { chosenRegion, regionId } from '../model/region-choice'
import { partsOf } from '../model/regions'

// The finance staff look dealers up to reach their wallets.
const readers = ['dealer_use', 'deposit_manage_use'] as const

const listFields = { ...paging, search_val: read.text(100) }

const dealerFields = {
  id: read.id().optional(),
  name: read.text(64).called('经销商名称').required('请输入经销商名称'),
  third_id: read.text(64).called('第三方ID'),
  phone: read.mobile().required('请输入手机号码'),
  region_ids: dealerRegion,
  address: read.text(200).called('联系地址'),
  contract_start_time: read.date().required('请选择合同期限'),
  contract_end_time: read.date().required('请选择合同期限'),
  sale_id: read.id().required('请选择销售员'),
}

const ruleFields = { region_ids: read.list(regionId, 50), user_ids: read.ids() }

export default (api: Api): void => {
  api.get('/account/company/dealer/list', readers, listFields, (input, call): PageData<DistributorRecord> => {
    const { db, company } = call
    const search = input.search_val
    const isFound = (dealer: Dealer) =>
      search === String(dealer.id) ||
      matches(search, dealer.name) ||
      storesOf(db, dealer).some(store => matches(search, storeName(store), store.name))
    const found = dealers(db).list({ company_id: company.id }, isFound)
    return mapPage(paged(latestFirst(found), input), dealer => dealerRecord(call, dealer))
  })

  api.get('/account/company/dealer/detail', readers, { id: read.id() }, ({ id }, call): DistributorRecord =>
    dealerRecord(call, ownDealer(call, id)),
  )

  api.post('/account/company/dealer/addOrUpdate', 'dealer_use', dealerFields, (input, call) => {
    const { id, phone, region_ids, ...form } = input
    const { db, now, company, user } = call
    const stored = id ? ownDealer(call, id) : undefined
    const dealer = { ...form, ...region_ids }
    // A salesperson who has left may stay on the record until somebody else is chosen.
    if (dealer.sale_id !== stored?.sale_id) colleague(db, company.id, dealer.sale_id)
    // Whoever holds the phone owns the dealer's stores, so it stays.
    if (stored) dealers(db).update(stored.id, dealer)
    else {
      const origin = {
        company_id: company.id,
        linked_company_id: 0,
        user_id: user.id,
        created_at: stamp(now),
      }
      dealers(db).insert({ ...dealer, ...origin, phone })
    }
  })

  api.get(
    '/manage/purchase/policies/getList',
    'dealer_use',
    { name: read.text(100) },
    (input, call): DealerRegionPolicy[] =>
      partsOf(0)
        .map(({ id, name }) => ({
          id,
          name,
          users: provinceStaff(call.db, call.company.id, id).map(({ user_id, name, picture }) => ({
            id: user_id,
            name,
            picture,
            picture_url: call.link(picture),
          })),
        }))
        .filter(({ users }) => !input.name || users.some(({ name }) => matches(input.name, name))),
  )

  api.post(
    '/manage/purchase/policies/addOrUpdate',
    'dealer_use',
    ruleFields,
    ({ region_ids, user_ids }, call) => {
      if (!region_ids.length) throw refuse('请选择省份区域')
      checkColleagues(call, user_ids)
      const rules = provinceRules(call.db)
      for (const id of region_ids) {
        const province = { company_id: call.company.id, province_id: chosenRegion([id]).province_id }
        const known = rules.find(province)
        if (known) rules.update(known.id, { user_ids })
        else rules.insert({ ...province, user_ids })
      }
    },
  )
}
