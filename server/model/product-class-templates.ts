/*
 * Builds ready-made two-level class trees from name lists keyed by industry id. Nothing is stored
 * here: each call makes the branches anew, in the shape of stored classes but with company 0 and
 * computed ids. Those ids depend on the industry and on positions in the lists, so the same lists
 * give the same ids on every call.
 */
import { industries } from './industries'
import { blankCategory, type Branch } from './product-classes'

// The classes with which a company of an industry can start.

type Template = Record<string, string[]>

const sundries: Template = { 辅料: ['胶粘剂', '保护膜', '清洁保养'], 服务: ['测量', '安装', '维修'] }

/**
 * Append new names at the end of a list: inserting or reordering shifts the ids and sort numbers
 * of those behind. An empty list gives a class without children.
 */
const templates: Record<number, Template> = {
  9: { 整装套餐: ['全包', '半包', '局部翻新'], 主材: ['地板', '瓷砖', '木门', '卫浴'] },
  10: { 地板: ['实木地板', '实木复合地板', '强化地板', '石塑地板'], 地板配件: ['踢脚线', '扣条', '地垫'] },
  11: { 地砖: ['抛釉砖', '仿古砖', '木纹砖'], 墙砖: ['瓷片', '岩板', '马赛克'] },
  12: { 室内门: ['实木门', '实木复合门', '免漆门'], 门配件: ['门套', '门锁', '合页'] },
  13: { 墙纸: ['无纺布墙纸', '纯纸墙纸'], 墙布: ['提花墙布', '刺绣墙布', '壁画'] },
  14: { 墙面漆: ['内墙漆', '外墙漆', '艺术漆'], 基材: ['底漆', '腻子', '防水涂料'], 木器漆: [] },
  15: { 吊顶: ['铝扣板', '蜂窝大板', '石膏板'], 吊顶电器: ['浴霸', '照明', '换气扇'] },
  16: { 窗: ['平开窗', '推拉窗', '纱窗'], 门: ['推拉门', '折叠门', '入户门'], 阳光房: [] },
  17: { 门窗五金: ['门锁', '合页', '门吸'], 家具五金: ['铰链', '滑轨', '拉手'] },
  21: { 柜类: ['衣柜', '书柜', '玄关柜', '榻榻米'], 板材: ['颗粒板', '多层板', '实木板'] },
  22: { 橱柜: ['地柜', '吊柜', '台面'], 衣柜: ['平开门衣柜', '移门衣柜', '衣帽间'] },
  23: { 客厅: ['沙发', '茶几', '电视柜'], 餐厅: ['餐桌', '餐椅'], 卧室: ['床', '床头柜'] },
  24: { 窗帘: ['布艺帘', '纱帘', '百叶帘', '轨道'], 饰品: ['地毯', '挂画', '抱枕'] },
  25: { 床垫: ['弹簧床垫', '乳胶床垫', '棕垫'], 寝具: ['枕头', '被芯', '套件'] },
  31: { 洁具: ['坐便器', '浴室柜', '浴缸'], 淋浴: ['花洒', '淋浴房', '龙头'] },
  32: { 烹饪: ['油烟机', '燃气灶', '集成灶', '蒸烤箱'], 清洁: ['洗碗机', '消毒柜'] },
  33: { 净水: ['前置过滤器', '净水机', '软水机', '管线机'], 耗材: ['滤芯', '软水盐'] },
  34: { 安防: ['智能锁', '摄像头', '传感器'], 控制: ['网关', '开关面板', '电动窗帘'] },
  42: { 工程: ['办公空间', '商业店铺', '酒店餐饮'], 材料: ['地面', '墙面', '隔断'] },
  43: { 设计: ['平面方案', '效果图', '施工图', '软装搭配'] },
  44: { 上门施工: ['水电', '防水补漏', '墙面翻新'], 配件: ['管件', '电料'] },
}

/** Far above the ids of stored classes, because both kinds are quoted by id in one call. */
const FIRST_ID = 5_000_000

export function industryClasses(industry_id: number): Branch[] {
  const template = templates[industry_id]
  if (!template) return []
  const common = { ...blankCategory, company_id: 0 }
  return Object.entries({ ...template, ...sundries }).map(([name, childNames], place) => {
    // For industry 10 the second class gets 5_010_100 and its three children 5_010_101 to
    // 5_010_103. Ids stay distinct up to ten first-level classes per industry, sundries included,
    // and 99 children per class.
    const id = FIRST_ID + industry_id * 1000 + place * 100
    const children = childNames.map((name, place) => ({
      ...common,
      id: id + place + 1,
      parent_id: id,
      name,
      sort: place + 1,
    }))
    return { ...common, id, name, sort: place + 1, children }
  })
}

/**
 * Industries without a template add nothing.
 */
export const everyIndustryClass = (): Branch[] =>
  industries.flatMap(({ children }) => children).flatMap(({ id }) => industryClasses(id))
