import { CONVERSION_STAGE, SourceSubType, SystemTagType } from '../../src/utils/clue-codes'
import { refuse } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'

/** The `sub_type` of a source behind which stands nothing but, maybe, tags below it. */
export const PLAIN_SOURCE = 0

export interface SystemTag extends Row {
  company_id: number
  /** A `SystemTagType`. */
  type: number
  /** The source above it, 0 on the first level. */
  pid: number
  name: string
  /** A `SourceSubType`, or `PLAIN_SOURCE`. */
  sub_type: number
  /** The app relies on it, so it can be neither renamed nor deleted. */
  locked: boolean
  sort: number
}

export const systemTags = (db: Database): Table<SystemTag> => db.table('system_tag')

/** A company's tags of one type and level, in its own order. */
export const tagsOf = (db: Database, company_id: number, type: number, pid = 0): SystemTag[] =>
  systemTags(db)
    .list({ company_id, type, pid })
    .sort((a, b) => a.sort - b.sort)

export const tagName = (db: Database, id: number): string => systemTags(db).get(id)?.name ?? ''

/** The company's first-level tag of this type; else the call is refused with the message. */
export function chosenTag(db: Database, company_id: number, type: number, id: number, message: string) {
  const tag = systemTags(db).find({ id, company_id, type, pid: 0 })
  if (!tag) throw refuse(message)
  return tag
}

export interface TagPlan {
  id?: number
  name: string
  sub_type?: number
  below?: (string | TagPlan)[]
}

/** The tags with which a company begins, by type. */
export const starterTags: Record<number, (string | TagPlan)[]> = {
  [SystemTagType.source]: [
    '自然到店',
    { name: '线上推广', below: ['短视频', '公众号', '本地生活平台'] },
    { name: '老客户介绍', sub_type: SourceSubType.customer },
    { name: '推荐官', sub_type: SourceSubType.referrer },
    { name: '合作伙伴', sub_type: SourceSubType.partner },
    '扫楼',
  ],
  [SystemTagType.invalidReason]: ['号码有误', '多次联系不上', '暂无装修需求', '已购买其他品牌', '预算不符'],
  [SystemTagType.followUp]: ['首次沟通', '电话回访', '到店看样', '上门量房', '方案报价'],
  [SystemTagType.houseType]: ['毛坯房', '精装房', '二手房', '别墅'],
  [SystemTagType.decorStyle]: ['现代简约', '原木风', '新中式', '轻奢', '美式', '法式'],
  [SystemTagType.stage]: ['初次沟通', '到店', '量房', '报价', CONVERSION_STAGE],
  [SystemTagType.decorProgress]: ['未开工', '拆改', '水电', '泥木', '油漆', '安装'],
}

/** The source of the leads that sweeps become. */
export const SWEEP_SOURCE = '扫楼'

export function addTags(
  db: Database,
  company_id: number,
  type: number,
  plans: (string | TagPlan)[],
  pid = 0,
): void {
  plans.forEach((plan, sort) => {
    const { below = [], sub_type = 0, ...named } = typeof plan === 'string' ? { name: plan } : plan
    const locked = sub_type !== PLAIN_SOURCE || [CONVERSION_STAGE, SWEEP_SOURCE].includes(named.name)
    const tag = systemTags(db).insert({ ...named, company_id, type, pid, sub_type, locked, sort })
    addTags(db, company_id, type, below, tag.id)
  })
}

export function addStarterTags(db: Database, company_id: number): void {
  for (const [type, plans] of Object.entries(starterTags)) addTags(db, company_id, Number(type), plans)
}
