/*
 * Lists the staff, role and company pages under one shared prefix. Plain entries are opened by the
 * brand's owner, while `store-info` needs the store's owner. That account is a value import, so
 * loading this list also loads the server's testing module.
 */
import { storeOwner } from '../../server/testing'
import type { Addresses } from '../addresses'

const pages = '/sub-packages/my/pages'

/**
 * `resignation-inheritance` is opened for id 21 with both types, and `search-staff` is bare
 * because it shows nothing before a search.
 */
export default [
  `${pages}/add-staff?id=15`,
  `${pages}/address-book?departmentId=5`,
  `${pages}/inherit-detail?id=21`,
  `${pages}/resignation-inheritance?id=21&type=1`,
  `${pages}/resignation-inheritance?id=21&type=2`,
  `${pages}/role-manage/role-add?id=2`,
  { address: `${pages}/search-staff`, isBare: true },
  `${pages}/select-contacts?type=checkbox`,
  `${pages}/select-department?departmentId=5`,
  `${pages}/setting/preview-poster?id=1`,
  `${pages}/staff-info?id=15`,
  `${pages}/staff-list?departmentId=5&departmentName=销售部&type=setLeader`,
  `${pages}/company/apply-authorization?id=13`,
  `${pages}/company/authorization-details?id=5&action=2`,
  `${pages}/company/company-distributor?type=2`,
  `${pages}/company/my-examine-apply?type=2`,
  `${pages}/company/my-examine-apply-detail?id=9&action=1`,
  { address: `${pages}/company/store-info`, as: storeOwner },
] satisfies Addresses
