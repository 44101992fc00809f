import { latestFirst, noTags } from '@/components/customer-filter/filters'

/** What the filter form sets. `address` and `user` are the names that it shows; they are never sent. */
export const noScreen = {
  address_id: undefined as number | undefined,
  address: '',
  user_id: undefined as number | undefined,
  user: '',
  contract_num_mini: '',
  contract_num_max: '',
  receivables_money_mini: '',
  receivables_money_max: '',
}
export type ScreenFilter = typeof noScreen

export const firstListParam = { ...noScreen, ...noTags, ...latestFirst }
export type ListParam = typeof firstListParam

const filterNames = Object.keys({ ...noScreen, ...noTags }) as (keyof ListParam)[]

export const isFiltered = (param: ListParam): boolean => filterNames.some(name => param[name])
