import type { PageData } from '../../src/store/records/common'
import type { DealerRegionPolicy, DistributorRecord } from '../../src/store/records/dealers'
import { refuse, type Api } from '../frame/api'
import { definedFields } from '../frame/database'
import { latestFirst, mapPage, matches, paged, paging } from '../frame/pages'
import * as read from '../frame/read'
import { stamp } from '../frame/time'
import { dealerRecord } from '../model/dealer-replies'
import {
  dealers,
  ownDealer,
  provinceRules,
  provinceStaff,
  storeName,
  storesOf,
  type Dealer,
} from '../model/dealers'
import { checkColleagues, colleague } from '../model/organisation'
import { chosenRegion, regionField, regionId } from '../model/region-choice'
import { partsOf } from '../model/regions'

// The finance staff look dealers up to reach their wallets.
const readers = ['dealer_use', 'deposit_manage_use'] as const

const listFields = { ...paging, search_val: read.text(100) }

const dealerFields = {
  id: read.id().optional(),
  ...read.ifSent({
    name: read.text(64).called('经销商名称'),
    third_id: read.text(64).called('第三方ID'),
    phone: read.mobile(),
    region_ids: regionField,
    address: read.text(200).called('联系地址'),
    contract_start_time: read.date(),
    contract_end_time: read.date(),
    sale_id: read.id().or(0),
  }),
}

const blankDealer = {
  ...chosenRegion([]),
  name: '',
  third_id: '',
  phone: '',
  address: '',
  contract_start_time: '',
  contract_end_time: '',
  sale_id: 0,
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

  api.post(
    '/account/company/dealer/addOrUpdate',
    'dealer_use',
    dealerFields,
    ({ id, phone, region_ids, ...changes }, call) => {
      const { db, now, company, user } = call
      const stored = id ? ownDealer(call, id) : undefined
      const dealer = { ...(stored ?? blankDealer), ...definedFields(changes), ...region_ids }
      if (!dealer.name) throw refuse('请输入经销商名称')
      if (!dealer.province_id) throw refuse('请选择所在区域')
      if (!dealer.contract_start_time || !dealer.contract_end_time) throw refuse('请选择合同期限')
      if (!dealer.sale_id) throw refuse('请选择销售员')
      // A salesperson who has left may stay on the record until somebody else is chosen.
      if (dealer.sale_id !== stored?.sale_id) colleague(db, company.id, dealer.sale_id)
      if (stored) {
        dealers(db).update(stored.id, dealer)
        return { id: stored.id }
      }
      if (!phone) throw refuse('请输入手机号码')
      const origin = {
        company_id: company.id,
        linked_company_id: 0,
        user_id: user.id,
        created_at: stamp(now),
      }
      return { id: dealers(db).insert({ ...dealer, ...origin, phone }).id }
    },
  )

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
