import type { Database, Row, Table } from '../frame/database'
import { sorted } from '../frame/pages'
import { YES } from './products'

/** A class of products, on one of two levels. */
export interface Category extends Row {
  company_id: number
  /** 0 on the first level. */
  parent_id: number
  name: string
  status: number
  /** Shown to consumers, and to dealers. */
  is_show: number
  is_show_b: number
  sort: number
  photo_path: string
}

/** A first-level class with those below it. */
export type Branch = Category & { children: Category[] }

export const categories = (db: Database): Table<Category> => db.table('product_class')

export const blankCategory = {
  parent_id: 0,
  status: YES,
  is_show: YES,
  is_show_b: YES,
  sort: 0,
  photo_path: '',
}

export function classTree(db: Database, company_id: number): Branch[] {
  const all = sorted(categories(db).list({ company_id }), category => category.sort, 'asc')
  const below = (id: number) => all.filter(({ parent_id }) => parent_id === id)
  return below(0).map(category => ({ ...category, children: below(category.id) }))
}

/** The tree without the classes that fail the test, and without all that stands below them. */
export const pruned = (tree: Branch[], keeps: (category: Category) => boolean): Branch[] =>
  tree.filter(keeps).map(branch => ({ ...branch, children: branch.children.filter(keeps) }))

/** The classes that pass the test, each with those below it or under its parent. */
export const searched = (tree: Branch[], isHit: (category: Category) => boolean): Branch[] =>
  tree
    .map(branch => (isHit(branch) ? branch : { ...branch, children: branch.children.filter(isHit) }))
    .filter(branch => isHit(branch) || branch.children.length)

/** The id of a class and those of the classes below it. */
export const withChildIds = (db: Database, id: number): number[] => [
  id,
  ...categories(db)
    .list({ parent_id: id })
    .map(child => child.id),
]

/** Such as "地板-木地板"; empty for no class. */
export function fullClassName(db: Database, id: number): string {
  const category = categories(db).get(id)
  const parent = categories(db).get(category?.parent_id)
  return [parent?.name, category?.name].filter(Boolean).join('-')
}
