/*
 * Holds the words, phones and places from which the attendance seed makes up its visits. Its lists
 * are picked from by position, so their order matters as much as their content.
 */
import type { Clocked } from '../../model/clock-records'
import { brand, store } from '../organisation'

/**
 * Split at spaces, so a label can't contain one. The first five are the everyday labels and must
 * keep the order of the remarks, or a visit would be described by the wrong text.
 */
export const brandTags = [
  '拜访客户 上门量房 扫楼 送货安装 售后回访 送样选色 洽谈方案 签订合同 催收尾款',
  '工地巡检 地面验收 安装验收 维修保养 处理投诉 补货退料 复尺 现场交底 陪同看厂',
  '拜访设计师 拜访装修公司 拜访工长 拜访物业 异业联盟 老客户回访 样板间维护 小区驻点 业主见面会',
  '交房活动 家装博览会 团购活动 商场外展 派发单页 市场调研 竞品走访 门店巡查 经销商培训',
  '新店选址 开业支持 仓库盘点 物流提货 工程投标 工程项目现场勘察与技术交底 银行办事 参加培训 其他',
].flatMap(line => line.split(' '))

/** The seeded visits use only the first labels of a company. */
export const everydayTagCount = 5

/** One for each everyday label, and the last for a visit without a label. */
export const remarks = [
  '带了三块色板上门，客户倾向浅橡木色，周末到店看大样',
  '客厅加两间卧室共 68 平方米，阳台门口要加收边条',
  '二期刚交房，走了 3 栋，有两户在做水电，已加微信',
  '地板和辅料已送到，师傅明早进场，提醒业主今晚不要拖地，门套下口需要木工先切好，否则收口会留缝',
  '铺好一个月回访，主卧有一处轻微响声，已约师傅处理',
  '顺路把发票送给客户',
]

export const phones = ['iPhone 15', 'HUAWEI Mate 60', 'Xiaomi 14', 'OPPO Reno11', 'vivo X100', 'iPhone 13']

type Site = Pick<Clocked, 'place_name' | 'address' | 'latitude' | 'longitude'>

const site = (place_name: string, address: string, latitude: number, longitude: number): Site => ({
  place_name,
  address,
  latitude,
  longitude,
})

/**
 * Keyed by company id. A company whose visits are seeded needs at least one site here, since the
 * lookup doesn't allow for none.
 */
export const sitesOf: Record<number, Site[]> = {
  [brand]: [
    site('阳光小区', '上海市闵行区阳光路1号', 31.1128, 121.3816),
    site('滨江雅苑二期', '上海市徐汇区龙腾大道2600弄', 31.1712, 121.4603),
    site('静安云邸', '上海市静安区汶水路210弄', 31.2921, 121.4478),
    site('前滩锦绣华庭国际社区北区（东门）', '上海市浦东新区东育路588弄', 31.1576, 121.4792),
  ],
  [store]: [
    site('文新生活广场', '浙江省杭州市西湖区文二西路300号', 30.2869, 120.1003),
    site('桂雨江南', '浙江省杭州市西湖区紫荆花路88号', 30.2791, 120.1012),
  ],
}
