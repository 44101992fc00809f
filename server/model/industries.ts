/*
 * Spells out a fixed two-level tree of trades as tuples, expands it into records, and finds the
 * name of a leaf by its id.
 */
import type { Industry } from '../../src/store/records/account'

const groups: [id: number, name: string, children: [id: number, name: string][]][] = [
  [
    1,
    '装修建材',
    [
      [10, '地板'],
      [11, '瓷砖'],
      [12, '木门'],
      [13, '墙纸墙布'],
      [14, '涂料油漆'],
      [15, '吊顶'],
      [16, '门窗'],
      [17, '五金配件'],
    ],
  ],
  [
    2,
    '家居家具',
    [
      [21, '全屋定制'],
      [22, '橱柜衣柜'],
      [23, '成品家具'],
      [24, '窗帘软装'],
      [25, '床垫寝具'],
    ],
  ],
  [
    3,
    '厨卫电器',
    [
      [31, '卫浴洁具'],
      [32, '厨房电器'],
      [33, '净水设备'],
      [34, '智能家居'],
    ],
  ],
  [
    4,
    '装修服务',
    [
      [9, '家装公司'],
      [42, '工装公司'],
      [43, '设计工作室'],
      [44, '安装与维修'],
    ],
  ],
]

/**
 * Each child gets the id of its group as `pid`: 地板, for instance, becomes id 10 with `pid` 1.
 */
export const industries: Industry[] = groups.map(([pid, name, children]) => ({
  id: pid,
  name,
  children: children.map(([id, name]) => ({ id, name, pid })),
}))

/**
 * Searches the children only, so the id of a group, such as 1, gives undefined, as an unknown id
 * does.
 */
export const industryName = (id: number): string | undefined =>
  industries.flatMap(({ children }) => children).find(industry => industry.id === id)?.name
