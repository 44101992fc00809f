import { own, refuse, type Call } from '../../frame/api'
import type { Database } from '../../frame/database'
import { isAvailable, products, skus, type CombinationMember } from '../../model/products'
import type { MemberInput } from './fields'

/** The members of a combination as they are stored. One that it had before may stay, whatever became of it. */
export function membersFrom(
  { db, company }: Call,
  rows: MemberInput[],
  before: CombinationMember[],
): CombinationMember[] {
  return rows.map(row => {
    const sku = own(skus(db), row.goods_sku_id, company, '组合内的产品不存在')
    const product = products(db).get(sku.goods_id)!
    if (!isAvailable(product, sku) && !before.some(member => member.goods_sku_id === sku.id))
      throw refuse(`“${product.name}”已停用或删除，请从组合中移除`)
    return { ...row, goods_id: product.id }
  })
}

/** Whether the product is among the members, or among those of a combination within them. */
export function containsProduct(db: Database, members: CombinationMember[], id: number): boolean {
  const reached = new Set(members.map(member => member.goods_id))
  // A set is walked on through what is added to it meanwhile.
  for (const goods_id of reached)
    for (const inner of products(db).get(goods_id)!.members) reached.add(inner.goods_id)
  return reached.has(id)
}
