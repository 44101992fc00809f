/*
 * Lists cheap extra goods for the purchasing seed: paints for the brand and small tools and rolls
 * for the supplier. Some entries fix their SKU ids by hand, because the seeded carts refer to
 * those numbers.
 */
import { NO } from '../../model/products'
import { inStock, range, type Entry } from './catalogue'

const paint = range('内墙涂料', '桶', 'paint')
const tool = range('辅材', '个', 'toolbox', { kilograms: 0.3 })
const sheet = range('辅材', '卷', 'roll', { kilograms: 0.5 })

// prettier-ignore
export const basePaints: Entry[] = [
  paint(10, '净味底漆', 'DQ-100', 2, [['白色', 19.9, inStock(4)], ['灰色', 19.9]], { purchase_num: 10, kilograms: 1 }),
  paint(11, '弹性面漆', 'MQ-300', 4, [['5kg', 12, { id: 103, purchase_num: 5, weight: 5 }], ['20kg', 100, { id: 104, purchase_num: 2, weight: 20, old_dealer_price: 8000 }]], { purchase_type: 2 }),
  paint(14, '旧腻子', 'NZ-01', 5, [['15kg', 10, { id: 106 }]], { status: NO, sales_status: NO }),
]

/**
 * Position gives id, number and price: the first name is 922 at 8.5 yuan, the eleventh 932 at
 * 28.5. Append new names, as inserting one renumbers the rest; ids from 941 belong to the rolls.
 */
const tools = '批刀 阴角器 搅拌杆 油漆托盘 伸缩杆 打磨架 橡胶锤 回力钩 敲击块 玻璃胶枪 美工刀'.split(' ')
const sheets =
  '美纹纸 遮蔽膜 网格布 接缝纸带 双面布基胶带 地面保护膜 静音棉 护角条 密封条 铝箔胶带 缠绕膜'.split(' ')

export const sundries: Entry[] = [
  tool(13, '滚筒', 'FC-GT9', 1, [['9寸', 8.5, { id: 105 }]], { picture: ['roller', 1] }),
  sheet(12, '砂纸A&B 50% #1', 'FC-SZ1', 3, [['240目', 19.9]]),
  tool(921, '羊毛刷', 'FC-G101', 0, [['标准款', 6.5]], { picture: ['brush', 0] }),
  ...tools.map((name, place) =>
    tool(922 + place, name, `FC-G${102 + place}`, place, [['标准款', 8.5 + place * 2]]),
  ),
  ...sheets.map((name, place) =>
    sheet(941 + place, name, `FC-J${101 + place}`, place, [['标准卷', 4.8 + place * 3]]),
  ),
]
