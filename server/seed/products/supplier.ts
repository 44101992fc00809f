/*
 * Describes the supplier's range as data, in the same short form as the brand's. The brand and the
 * store later take some of these products, and carts refer to some of their SKUs by number, so ids
 * and the order of variants must stay put.
 */
import { NO } from '../../model/products'
import { inStock, range, type Entry } from './catalogue'

/**
 * Unlike the brand's helper of this name, it fixes 产地 and fills 环保等级, a field that just the
 * supplier's 板材 group has. The grade must be one of that group's options.
 */
const board = (材质: string, 环保等级: string): Partial<Entry> => ({
  attributes: ['板材', { 材质, 产地: '常州横林', 环保等级 }],
  story: ['工厂直供，整托发货可享物流补贴。', '不同批次略有色差，同一空间请一次订足。'],
})

const layered = range('多层实木', '箱', 'boards', { kilograms: 15, ...board('桉木基材', 'ENF') })
/**
 * Minimum lots come from purchase_num; the brand's cart holds 120 of SKU 9041, above the 50 here.
 */
const contract = range('工程地板', '平方米', 'boards', {
  kilograms: 7,
  purchase_num: 50,
  ...board('高密度纤维板', 'E1'),
})
const edging = range('收边条', '根', 'skirting', { kilograms: 0.6 })
const underlay = range('防潮垫', '卷', 'roll', { kilograms: 3 })

// prettier-ignore
export const supplierProducts: Entry[] = [
  layered(901, '枫木多层地板', 'GH-F15', 3, [['1210×165×15mm', 228, inStock(600)]], { tag_id: 3 }),
  layered(902, '亚花梨多层地板', 'GH-Y15', 4, [[['亮面', '15mm'], 256], [['亮面', '18mm'], 298], [['哑面', '15mm'], 256], [['哑面', '18mm'], 298]], { groups: ['漆面', '厚度'] }),
  layered(903, '烟熏栎木宽板多层地板 1900mm长板 地暖适用', 'GH-L19', 1, [['1900×190×15mm', 436]], { tag_id: 1 }),
  contract(904, '精装房工程强化地板', 'GC-801', 0, [['8mm', 38.5], ['10mm', 45]]),
  contract(905, '商用耐磨地板 AC5级', 'GC-905', 2, [['12mm', 66]]),
  edging(906, '高分子收边条', 'SB-24', 3, [['2.4m', 7.9]]),
  underlay(907, '珍珠棉防潮垫', 'FC-02', 4, [['2mm × 100㎡', 58]]),
  layered(908, '桦木浅灰多层地板', 'GH-H15', 2, [['1210×165×15mm', 198]]),
  contract(909, '办公室深灰工程地板', 'GC-812', 5, [['8mm', 41]]),
  edging(910, '实木高低扣', 'SB-G09', 4, [['0.9m', 15], ['2.4m', 36]]),
  underlay(911, '地暖专用导热垫', 'FC-D3', 0, [['3mm × 50㎡', 128]]),
  layered(912, '榆木浮雕多层地板', 'GH-U15', 0, [['1210×165×15mm', 239]]),
  layered(913, '樱桃木多层地板（试产）', 'GH-C15', 4, [['1210×165×15mm', 310]], { sales_status: NO }),
]
