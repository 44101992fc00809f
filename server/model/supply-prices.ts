import { fromCents } from '../../src/utils/money'
import type { Call } from '../frame/api'
import { isBrand } from './organisation'

/** As in the app, the right that shows prices goes by the type of the company. */
export const seesPrices = (call: Call): boolean =>
  call.may(isBrand(call.company) ? 'supply_order_view_with_price' : 'purchase_view_with_price')

/** The way to write amounts for this user: empty for one who may not see them. */
export const priceWriter = (call: Call): ((cents: number) => string) =>
  seesPrices(call) ? fromCents : () => ''
