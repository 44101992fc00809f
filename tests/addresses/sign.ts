/*
 * Lists the attendance pages, two of them for staff member 15 and for the current time.
 */
import { formatDate } from '../../src/utils/dates'
import type { Addresses } from '../addresses'

const sign = '/sub-packages/sign/pages'
const today = formatDate(new Date(), 'yyyy-MM-dd')
/**
 * Both stay strings, so the month keeps a leading zero, such as 05; the day is dropped.
 */
const [year, month] = today.split('-')

export default [
  `${sign}/clock-details?id=1&type=outSide`,
  `${sign}/personal-detail?statType=work&userId=15&year=${year}&month=${month}`,
  `${sign}/personal-card-detail?userId=15&userName=赵三&date=${today}`,
] satisfies Addresses
