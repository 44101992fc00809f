/**
 * Fixed details of one purchase receipt, with its lines in display order.
 */
export const sampleOrder = {
  creator: '林晓',
  createdAt: '2021-06-18 10:24',
  lines: [
    { label: '单号', value: 'RK202106180001' },
    { label: '库存来源', value: '青禾地板' },
    { label: '类型', value: '采购入库' },
    { label: '仓库', value: '城东总仓' },
  ],
}
