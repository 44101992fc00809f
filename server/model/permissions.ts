import type { PermissionNode, UserMenu } from '../../src/store/records/account'
import { moduleActions, type ActionKey, type ModuleKey } from '../../src/store/records/rights'

// Everything that a role can grant: categories, their modules, and the actions of each module.
// Roles keep the ids, so an id never changes its meaning.

const names: Record<ActionKey, string> = {
  use: '使用',
  data: '查看全部数据',
  view_with_price: '查看采购价',
  setting: '设置',
}
type Module = [id: number, key: ModuleKey, name: string, description: string | null]

const actionsOf = (key: ModuleKey): readonly ActionKey[] => moduleActions[key]

const categories: [id: number, key: string, name: string, modules: Module[]][] = [
  [
    1,
    'business',
    '业务管理',
    [
      [11, 'clue', '线索', '录入、分配和跟进线索，转化为客户'],
      [12, 'customer', '客户', '客户资料、标签和跟进记录'],
      [13, 'contract', '合同', '签订、执行和变更合同'],
      [14, 'money_back', '回款', '登记合同回款，查看应收款'],
      [15, 'examine', '审批', '发起申请，处理待我审批'],
      [16, 'target_manage', '目标管理', '制定个人和团队的月度目标'],
      [17, 'workon', '考勤', '上下班和外出打卡'],
    ],
  ],
  [
    2,
    'promotion',
    '营销获客',
    [
      [21, 'cleanbuild', '扫楼', '逐栋登记小区住户的装修进度'],
      [22, 'referral_officer', '推荐官', '老客户推荐新客户'],
      [23, 'cooperative_partner', '合作伙伴', '设计师、工长等合作渠道'],
      [24, 'task_integral', '任务积分', '领取任务，完成后获得积分'],
    ],
  ],
  [
    3,
    'supply',
    '商品与供应链',
    [
      [31, 'product', '产品', '产品资料、规格和价格'],
      [32, 'purchase', '采购', '选品、下单和收货'],
      [33, 'supply_order', '供货订单', '审核、发货和物流跟踪'],
      [34, 'dealer', '经销商', '经销商、门店和授权区域'],
      [35, 'deposit_manage', '预存款', '经销商预存款和充值审核'],
    ],
  ],
  [
    4,
    'more',
    '更多',
    [
      [49, 'recharge', '金币', '向品牌方充值金币，查看充值进度'],
      [48, 'coin_recharge', '金币充值', null],
    ],
  ],
]

const icons: Record<string, string> = { coin_recharge: 'recharge' }

const category = 1
const module = 2
const action = 3

/** The whole tree, with full addresses of the icons. */
const wholeTree = (link: (path: string) => string) =>
  categories.map(([id, key, name, modules]) => ({
    ...node(id, 0, key, name, category),
    children: modules.map(([moduleId, moduleKey, moduleName, description]) => {
      const icon_path = `tiles/${icons[moduleKey] ?? moduleKey}.svg`
      return {
        ...node(moduleId, id, moduleKey, moduleName, module),
        description,
        icon_path,
        icon_url: link(icon_path),
        children: actionsOf(moduleKey).map((actionKey, place) =>
          node(moduleId * 100 + place + 1, moduleId, actionKey, names[actionKey], action),
        ),
      }
    }),
  }))

/** The part of the tree that a company can grant. */
export const permissionTree = (
  offered: ReadonlySet<number>,
  link: (path: string) => string,
): PermissionNode[] =>
  wholeTree(link).map(category => ({
    ...category,
    children: category.children.filter(({ id }) => offered.has(id)),
  }))

const node = (id: number, pid: number, key: string, name: string, type: number): PermissionNode => ({
  id,
  pid,
  key,
  name,
  description: null,
  type,
  icon_path: '',
  icon_url: '',
})

const modules = categories.flatMap(([categoryId, categoryKey, , list]) =>
  list.map(([id, key]) => ({ id, key, actions: actionsOf(key), categoryId, categoryKey })),
)

const idsOf = (some: typeof modules): ReadonlySet<number> =>
  new Set(
    some.flatMap(({ id, actions, categoryId }) => [
      categoryId,
      id,
      ...actions.map((_, place) => id * 100 + place + 1),
    ]),
  )

export const everyPermission = idsOf(modules)

/** A store only buys, so it has no dealers, no wallets of theirs and no sales orders. */
const sellersModules: readonly ModuleKey[] = ['dealer', 'deposit_manage', 'supply_order']
export const storePermissions = idsOf(modules.filter(({ key }) => !sellersModules.includes(key)))

/** What the permissions mean: category keys, and the action keys of each module key. */
export function menuOf(granted: ReadonlySet<number>): UserMenu {
  const open = modules.filter(({ id }) => granted.has(id))
  return {
    category: [...new Set(open.map(({ categoryKey }) => categoryKey))],
    menu: Object.fromEntries(
      open.map(({ id, key, actions }) => [
        key,
        actions.filter((_, place) => granted.has(id * 100 + place + 1)),
      ]),
    ),
  }
}

/** The permission ids of modules, each with its actions up to the one under which it is listed. */
export function permissionIds(upTo: Partial<Record<ActionKey, string[]>>): number[] {
  const chosen = Object.entries(upTo).flatMap(([action, keys]) =>
    modules
      .filter(({ key }) => keys.includes(key))
      .map(module => ({ ...module, count: module.actions.indexOf(action as ActionKey) + 1 })),
  )
  return [
    ...new Set(chosen.map(({ categoryId }) => categoryId)),
    ...chosen.flatMap(({ id, actions, count }) => [
      id,
      ...actions.slice(0, count).map((_, place) => id * 100 + place + 1),
    ]),
  ]
}
