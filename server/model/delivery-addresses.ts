import type { RegionIds } from '../../src/store/records/common'
import type { Database, Row, Table } from '../frame/database'
import { NO, YES } from './products'

/** A region, of which the brand may have agreed the province alone, and the street in it. */
export interface DeliveryPlace extends RegionIds {
  address: string
}

/** An entry in the address book of a company that buys. */
export interface DeliveryAddress extends Row, DeliveryPlace {
  company_id: number
  consignee: string
  phone: string
  is_default: number
  /** 1 for the one address that is agreed with the brand. */
  is_promise: number
}

export const deliveryAddresses = (db: Database): Table<DeliveryAddress> => db.table('delivery_address')

export const blankAddress = { consignee: '', phone: '', is_default: NO, is_promise: NO }

export const agreedAddressOf = (db: Database, company_id: number): DeliveryAddress | undefined =>
  deliveryAddresses(db).find({ company_id, is_promise: YES })

/** Sets the place of a company's agreed address; its consignee and phone stay. */
export function setAgreedPlace(db: Database, company_id: number, place: DeliveryPlace): void {
  const agreed = agreedAddressOf(db, company_id)
  if (agreed) deliveryAddresses(db).update(agreed.id, placeOf(place))
  else deliveryAddresses(db).insert({ ...blankAddress, ...placeOf(place), company_id, is_promise: YES })
}

/** The address that was agreed before stays in the book as an ordinary one. */
export function makeAgreed(db: Database, { id, company_id }: DeliveryAddress): void {
  const before = agreedAddressOf(db, company_id)
  if (before) deliveryAddresses(db).update(before.id, { is_promise: NO })
  deliveryAddresses(db).update(id, { is_promise: YES })
}

export const placeOf = ({ province_id, city_id, area_id, address }: DeliveryPlace): DeliveryPlace => ({
  province_id,
  city_id,
  area_id,
  address,
})

export const isSamePlace = (one: DeliveryPlace, other: DeliveryPlace): boolean =>
  (['province_id', 'city_id', 'area_id', 'address'] as const).every(field => one[field] === other[field])
