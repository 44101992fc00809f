import { pickEvent } from '@/flows/pick'

/** The class by which the product list is narrowed. */
interface ClassChoice {
  /** Empty for all classes. */
  goodsTypeId: number | ''
  /** The name of its first level; empty while none was chosen. */
  goodOneName: string
  /** Its position on the first level and, for a class of the second, on that one. */
  goodIndexList: number[]
}

export interface OfferedClass {
  id: number | ''
  name: string
  children?: OfferedClass[]
}

export const noClass = (): ClassChoice => ({ goodsTypeId: '', goodOneName: '', goodIndexList: [] })

export const purchaseClass = pickEvent<ClassChoice>('purchaseClass')
