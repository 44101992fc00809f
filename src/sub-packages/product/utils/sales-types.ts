/** How a product reaches its buyer. */
export const salesTypeName = (salesType = 0): string =>
  ['实体商品（物流发货）', '实体商品（线下销售）'][salesType - 1] ?? '虚拟商品（无需发货）'
