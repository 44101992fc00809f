/*
 * Supplies the news list with the type that it is to show.
 */
import type { Addresses } from '../addresses'

export default ['/sub-packages/news/pages/news-list/news-list?type=2'] satisfies Addresses
