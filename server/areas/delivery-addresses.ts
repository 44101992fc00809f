import type { PurchaseAddress } from '../../src/store/records/purchase'
import { own, refuse, type Api, type Call } from '../frame/api'
import { sorted } from '../frame/pages'
import * as read from '../frame/read'
import { blankAddress, deliveryAddresses, placeOf, type DeliveryAddress } from '../model/delivery-addresses'
import { NO, YES } from '../model/products'
import { addressFields, byId, exactPlace } from './orders/fields'

const saveFields = {
  ...addressFields,
  id: read.id().optional(),
  consignee: addressFields.consignee.required('请输入收货人姓名'),
  phone: addressFields.phone.required('请输入手机号'),
  is_default: read.oneOf([YES, NO]).or(NO),
}

const ownAddress = ({ db, company }: Call, id: number) =>
  own(deliveryAddresses(db), id, company, '收货地址不存在或已删除')

function addressReply(entry: DeliveryAddress): PurchaseAddress {
  const { id, consignee, phone, is_default, is_promise } = entry
  return { id, consignee, phone, is_default, is_promise, ...placeOf(entry) }
}

export default (api: Api): void => {
  api.get('/manage/purchase/address/getList', 'purchase_use', {}, (_, { db, company }): PurchaseAddress[] =>
    sorted(deliveryAddresses(db).list({ company_id: company.id }), entry => entry.is_promise, 'asc').map(
      addressReply,
    ),
  )

  api.get('/manage/purchase/address/detail', 'purchase_use', byId, ({ id }, call) =>
    addressReply(ownAddress(call, id)),
  )

  api.post(
    '/manage/purchase/address/addOrUpdate',
    'purchase_use',
    saveFields,
    ({ id, consignee, phone, is_default, ...place }, call) => {
      const rows = deliveryAddresses(call.db)
      const contact = { consignee, phone, is_default }
      if (!id) {
        rows.insert({ ...blankAddress, ...contact, ...exactPlace(place), company_id: call.company.id })
        return
      }
      const isAgreed = ownAddress(call, id).is_promise === YES
      rows.update(id, isAgreed ? contact : { ...contact, ...exactPlace(place) })
    },
  )

  api.post('/manage/purchase/address/delete', 'purchase_use', byId, ({ id }, call) => {
    if (ownAddress(call, id).is_promise === YES) throw refuse('约定地址不能删除')
    deliveryAddresses(call.db).remove(id)
  })
}
