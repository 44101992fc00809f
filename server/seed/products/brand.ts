/*
 * Holds the brand's catalogue as data: single products, bundles made of them, and painting tools.
 * Each maker built with range fixes a class, unit, picture motif and common fields, and a call
 * adds what is particular to one product. Nothing is written here; addProducts resolves the class,
 * unit and attribute names, fills in defaults and derives the SKUs. The lists that need picture
 * paths are functions of the seeding, while the bundles are a plain constant.
 */
import { toCents } from '../../../src/utils/money'
import type { Seeding } from '../../frame/api'
import { NO, YES } from '../../model/products'
import { inStock, range, skuId, type Entry } from './catalogue'

/**
 * Each string becomes one paragraph of the product's content. It is put into the html as it
 * stands, so inline markup works and a literal angle bracket would be read as markup.
 */
const floorStory = [
  '<strong>锁扣安装，免胶免钉</strong>，铺完当天即可入住。',
  '表面九底三面UV漆，耐磨耐刮；适用于地暖环境，地表温度请勿超过28℃。',
  '每箱8片，约1.6㎡。建议按实际面积加5%损耗下单。',
]

/**
 * The keys must equal field names of the brand's 板材 group: a key without a matching field is
 * dropped silently, and a field left out, as 产地 or 材质 may be, simply gets no value.
 */
const board = (材质: string, 产地: string): Partial<Entry> => ({ attributes: ['板材', { 材质, 产地 }] })

/**
 * The boards motif does more than choose a picture: addProducts then adds a floor and a room photo
 * and sets delivery to 7 days instead of 3.
 */
const wood = range('木地板', '箱', 'boards', { kilograms: 16, story: floorStory, terminal_c: YES })
/**
 * Attributes sit in the common part as all laminates share them; wood floors pass their own with
 * each product.
 */
const laminate = range('强化地板', '箱', 'boards', { kilograms: 14, ...board('高密度纤维板', '常州') })
const vinyl = range('石塑地板', '平方米', 'boards', { kilograms: 8, purchase_num: 10 })
/**
 * Values take the shape of their field: an option's name for one choice, a list for several, and
 * strings for the number and the date. Each choice must be spelt as in the 涂料参数 group.
 */
const wallPaint = range('内墙涂料', '桶', 'paint', {
  kilograms: 7,
  terminal_c: YES,
  attributes: [
    '涂料参数',
    {
      执行标准: 'GB/T 9756',
      光泽: '哑光',
      适用空间: ['客厅', '卧室', '儿童房'],
      '涂刷面积（㎡/L）': '12',
      上市日期: '2024-03-18',
    },
  ],
})
const woodPaint = range('木器涂料', '桶', 'paint', { kilograms: 2.5 })
/**
 * Merging is shallow. Hinge 1017 gives its own attributes, which replace this whole pair, so it
 * has a material but no 质保年限.
 */
const steel: Partial<Entry> = { attributes: ['五金参数', { 主体材质: '304不锈钢', 质保年限: '5' }] }
/**
 * Variants state just the dealer price in yuan; the rest is derived and rounded to whole yuan.
 * Lock 83 at 159 gets a cost of 111 and a sales price of 239.
 */
const lock = range('五金', '套', 'lock', { kilograms: 1.2, ...steel })
const hinge = range('五金', '个', 'hinge', { kilograms: 0.3, ...steel })
const skirting = range('踢脚线与扣条', '根', 'skirting', { kilograms: 0.9, purchase_num: 10 })
const underlay = range('地垫与保护膜', '卷', 'roll', { kilograms: 3 })
/**
 * Sample 1026 has a price of 0, from which a cost of 0 would be derived, so it sets cost_price
 * itself, in cents: 2200 is 22 yuan.
 */
const display = range('门店物料', '片', 'floor', { kilograms: 1 })
/**
 * The explicit 0 is needed, since addProducts would otherwise give 3 days of delivery.
 */
const service = range('上门服务', '平方米', 'room', { terminal_b: NO, terminal_c: YES, delivery_time: 0 })

/**
 * Overrides the on-the-shelf default, which works because an entry's own fields are spread last.
 */
const off = { sales_status: NO }

// prettier-ignore
export function singleProducts({ picture }: Seeding): Entry[] {
  // Photos belong to SKUs here, one per colour. Paint 82 has five variants and no small blue one,
  // yet its spec values still list both colours and all three sizes, so not every combination has
  // a SKU.
  const red = { photo_path: picture('paint', 0) }
  const blue = { photo_path: picture('paint', 1) }
  // Order sets age: 81 was created 3 days ago, 82 9 days ago, 83 15 days ago. Add new products at
  // the end unless the others should grow older. SKU ids leave room for ten variants each; an
  // eleventh of 81 would be 821, the first of 82.
  return [
    wood(81, '橡木地板', 'XM-1210', 0, [['1210×165×15mm', 100, { old_dealer_price: 0 }]], { ...off, attributes: ['板材', { 产地: '佛山' }], description: '北美白橡，自然本色，适合原木风与北欧风。' }),
    wallPaint(82, '墙漆', 'QQ-200', 0, [[['红', '大'], 268, red], [['红', '中'], 168, red], [['红', '小'], 88, red], [['蓝', '大'], 268, blue], [['蓝', '中'], 168, blue]], { groups: ['颜色', '尺寸'], kilograms: 2, tag_id: 1 }),
    lock(83, '门锁', 'MS-58', 0, [['拉丝银', 159, inStock(5)]], { tag_id: 2 }),
    wood(1001, '北美黑胡桃三层实木复合地板 地暖专用 ENF级 人字拼', 'HT-3L15', 1, [[['人字拼', '15mm'], 689, inStock(86)], [['人字拼', '18mm'], 768, inStock(40)], [['平铺', '15mm'], 598, inStock(212)], [['平铺', '18mm'], 676, inStock(0)]], { groups: ['拼法', '厚度'], tag_id: 3, ...board('黑胡桃木', '湖州南浔'), description: '4mm黑胡桃面层，可打磨翻新两次。' }),
    wood(1002, '缅甸柚木纯实木地板', 'YM-910', 4, [['910×122×18mm', 1280, inStock(64)]], { tag_id: 2, ...board('柚木', '湖州南浔') }),
    laminate(1003, '云杉灰强化地板', 'QH-8021', 2, [['8mm', 118.5, inStock(1260)], ['12mm', 156.8, inStock(840)]], { tag_id: 3, purchase_type: 2 }),
    wallPaint(1004, '竹炭抗甲醛五合一乳胶漆', 'RJ-501', 2, [['5L', 198, inStock(320)], ['18L', 588, { ...inStock(95), weight: 25 }]], { tag_id: 3, terminal_in: YES }),
    wood(1005, '白蜡木奶油色多层地板', 'BL-1220', 3, [['1220×190×15mm', 368]], { tag_id: 1, ...board('白蜡木', '嘉善') }),
    lock(1006, '磁吸静音分体锁', 'MS-72', 1, [[['哑黑', '带钥匙'], 128], [['哑黑', '无钥匙'], 108], [['铜金', '带钥匙'], 148, { photo_path: picture('lock', 2) }], [['铜金', '无钥匙'], 126, { photo_path: picture('lock', 2) }]], { groups: ['颜色', '锁芯'] }),
    skirting(1007, '实木烤漆踢脚线', 'TJ-80', 1, [['6cm × 2.4m', 26.5], ['8cm × 2.4m', 32]]),
    vinyl(1008, 'SPC防水锁扣地板 岩灰', 'SP-405', 5, [['4mm', 49.9], ['5.5mm 带静音垫', 68]]),
    hinge(1009, '4寸静音轴承合页', 'HY-403', 0, [['拉丝银', 12.8, inStock(2400)]], { purchase_num: 3 }),
    underlay(1010, '铝膜防潮静音地垫', 'DD-02', 1, [['2mm × 50㎡', 85]], { source_type: 2 }),
    wallPaint(1011, '儿童房水性环保乳胶漆', 'RJ-K10', 3, [['5L', 328, inStock(58)]], { terminal_in: YES }),
    wood(1012, '番龙眼仿古手抓纹地板', 'FL-910', 4, [['910×122×18mm', 418]], board('番龙眼', '中山')),
    laminate(1013, '原木浅棕强化地板', 'QH-8035', 0, [['12mm', 139]]),
    woodPaint(1014, '水性木器清漆', 'MQ-25', 4, [['哑光 2.5kg', 136], ['亮光 2.5kg', 136]]),
    lock(1015, '全自动指纹密码智能锁（含上门安装与三年质保）', 'ZN-X9', 5, [['星空灰', 1399, inStock(18)]], { tag_id: 1, source_type: 2, sales_type: 2, kilograms: 4.5 }),
    skirting(1016, '铝合金T型扣条', 'KT-27', 2, [['2.7m', 18.6]]),
    hinge(1017, '黄铜子母合页', 'HY-410', 2, [['4寸', 36]], { attributes: ['五金参数', { 主体材质: '黄铜' }] }),
    vinyl(1018, 'SPC鱼骨拼地板 浅橡', 'SP-612', 3, [['5mm', 79]]),
    underlay(1019, '装修地面保护膜', 'BH-50', 2, [['1.2m × 50m', 96, inStock(150)]]),
    wallPaint(1020, '厨卫防霉抗污乳胶漆', 'RJ-F20', 5, [['5L', 236]]),
    laminate(1021, '烟熏深灰强化地板', 'QH-8050', 5, [['12mm', 146]]),
    service(1022, '地板上门打蜡保养', 'FW-01', 0, [['单次', 12]], { sales_type: 3, purchase_num: 30 }),
    woodPaint(1023, '户外防腐木蜡油', 'MQ-W5', 3, [['2.5L', 178]]),
    wood(1024, '圆盘豆纯实木地板（待定价）', 'YP-910', 1, [['910×122×18mm', 0]], off),
    laminate(1025, '雪松白强化地板', 'QH-8012', 3, [['8mm', 99, inStock(36)]], off),
    display(1026, '展厅样板 45×60cm', 'WL-4560', 0, [['单片', 0, { cost_price: 2200, ...inStock(300) }]], { ...off, is_sales: NO }),
    skirting(1027, 'PVC覆膜踢脚线（已停产）', 'TJ-P60', 3, [['6cm × 2.4m', 9.9]], { ...off, status: NO }),
    hinge(1028, '液压缓冲柜门铰链', 'JL-35', 3, [['全盖', 6.5], ['半盖', 6.5], ['内嵌', 6.8]], off),
  ]
}

/**
 * Bundles have no spec groups, so addProducts leaves is_combination at NO; create_type 2 and the
 * members mark them. Their kilograms are typed in, not summed: 1104 has 19 × 14 + 0.9 + 3 = 269.9,
 * to be redone by hand when a member changes.
 */
const bundle = range('整屋套餐', '套', 'room', { create_type: 2, delivery_time: 10 })

/**
 * Points at the product's first SKU, so member(1005, 350, 9) means nine of SKU 10051 at 350 yuan.
 * Payments needn't add up to the bundle's price. Bundle 1102 lists 1009 twice, so a goods id isn't
 * a unique key among members.
 */
const member = (goods_id: number, yuan: number, goods_count = 1) => ({
  goods_id,
  goods_sku_id: skuId(goods_id),
  goods_count,
  payment: toCents(yuan),
})

// prettier-ignore
export const combinations: Entry[] = [
  bundle(1101, '卧室焕新套餐（地板 + 踢脚线 + 地垫）', 'TC-01', 0, [['标准套', 3680]], { tag_id: 2, kilograms: 153.8, members: [member(1005, 350, 9), member(1007, 25, 2), member(1010, 80)] }),
  bundle(1102, '室内门五金三件套', 'TC-02', 1, [['拉丝银', 179]], { picture: ['lock', 0], kilograms: 1.8, members: [member(83, 155), member(1009, 12), member(1009, 12)] }),
  bundle(1103, '两居室墙面翻新包', 'TC-03', 2, [['标准套', 799]], { kilograms: 24, members: [member(1004, 190), member(1011, 310), member(1020, 220), member(1019, 79)] }),
  bundle(1104, '出租房经济铺装包', 'TC-04', 3, [['30㎡', 2399]], { kilograms: 269.9, members: [member(1003, 115, 19), member(1027, 9), member(1010, 80)] }),
  bundle(1105, '别墅全屋黑胡桃尊享套餐', 'TC-05', 4, [['200㎡', 86800], ['300㎡', 128600, { export_type: 2 }]], { kilograms: 2004.5, members: [member(1001, 680, 125), member(1015, 1300)] }),
]

/**
 * Off the shelf by default, so each tool is too unless its call says otherwise.
 */
const tool = range('门店物料', '个', 'brush', { kilograms: 0.2, ...off })

// prettier-ignore
export const paintingTools = ({ picture }: Seeding): Entry[] => [
  tool(501, '羊毛刷', 'YM-04', 0, [['4寸', 15, { ...inStock(50), photo_path: picture('brush', 3) }]], { attributes: ['工具参数', { 刷毛: '进口' }] }),
  tool(502, '滚筒刷', 'GT-09', 4, [[['红', '大'], 22], [['红', '小'], 16], [['蓝', '大'], 22], [['蓝', '小'], 16]], { groups: ['颜色', '尺寸'], picture: ['roller', 0] }),
  bundle(503, '旧门翻新包', 'TC-06', 5, [['标准套', 180]], { ...off, kilograms: 1.6, story: ['两把羊毛刷，一套门锁。'], members: [member(501, 14, 2), member(83, 155)] }),
]
