import { isProductionApi, settings } from './settings'

/** How a page's window behaves where it differs from the usual: [path below its package, title, marks]. */
type PageRow = [path: string, title?: string, marks?: string]

/**
 * Every page of the app, package by package; a path that is not listed here can't be opened.
 * Marks: tab (one of the three tab pages), refresh (can be pulled down), test (a test screen, which a build for the
 * production API doesn't open). Where a row has no title, a comment gives the one that the page itself shows.
 */
const packages: [root: string, pages: PageRow[]][] = [
  [
    '',
    [
      ['pages/index/workbench', '工作台', 'tab refresh'],
      ['pages/remind/remind', '预约提醒'],
      ['pages/index/my', '我的', 'tab'],
      ['pages/index/news', '消息', 'tab refresh'],
      ['pages/index/bottom-bar', undefined, 'test'], // 底部栏
    ],
  ],
  ['sub-packages/chart', [['pages/index/index']]],
  [
    'sub-packages/contract',
    [
      ['pages/contract/my-contract', '我的合同', 'refresh'],
      ['pages/contract/team-contract'], // 团队合同, opened only by its address
      ['pages/contract/contract-update'], // 新建/编辑合同
      ['pages/contract/select-customer', '管理客户', 'refresh'], // opened only by its address
      ['pages/contract/contract-detail'], // 合同详情
      ['pages/contract/contract-list-search', undefined, 'refresh'], // 搜索合同
      ['pages/contract/person-contract'], // 新建合同
      ['pages/contract/contract-related', '管理客户', 'refresh'],
      ['pages/contract/submit-audit'], // 审批流程
    ],
  ],
  [
    'sub-packages/client',
    [
      ['pages/client/my-client', '我的客户', 'refresh'], // opened only by its address
      ['pages/client/client-list', '我的客户', 'refresh'],
      ['pages/client/client-rule', '配置规则'],
      ['pages/client/new-client', '新建/编辑客户'],
      ['pages/client/client-detail'], // 客户详情
      ['pages/client/client-message'], // 编辑客户
      ['pages/client/reimbursement-list', undefined, 'refresh'], // 报销
      ['pages/client/client-follow', '客户跟进', 'refresh'], // opened only by its address
      ['pages/client/operation-log'], // 操作日志
      ['pages/client/client-dynamic', '客户动态', 'refresh'],
      ['pages/client/add-follow'], // 添加跟进
      ['pages/client/client-contract', undefined, 'refresh'], // 客户的合同
      ['pages/client/contract-review'], // 合同设定, opened only by its address
      ['pages/client/client-config', '客户配置'], // opened only by its address
      ['pages/client/edit-tag', '关联客户', 'refresh'],
      ['pages/client/client-follow-tag'], // 客户跟进标签
      ['pages/client/my-customer', '我的客户'], // opened only by its address
      ['pages/client/client-gather', '客户名称', 'refresh'],
      ['pages/client/client-search'], // 搜索客户
      ['pages/client/client-bingo', undefined, 'refresh'], // 转介绍
      ['pages/client/client-more'], // 客户来源
      ['pages/client/add-collaborator', '添加协作人'],
    ],
  ],
  [
    'sub-packages/alliance-clues',
    [
      ['pages/shared-pool/transition'], // 过渡页, opened only by its address
      ['pages/shared-pool/shared-list'], // 共享池
      ['pages/shared-pool/shared-detail'], // 详情
      ['pages/statistics/statistics-home'], // 共享池 (统计)
      ['pages/alliance/alliance-home'], // 共享池 (联盟)
      ['pages/alliance/alliance-enterprise'], // 联盟企业
      ['pages/alliance/alliance-enterprise-detail'], // 企业详情
      ['pages/alliance/alliance-rules'], // 联盟规则, opened only by its address
    ],
  ],
  [
    'sub-packages/login',
    [
      ['pages/login'], // 登录
      ['pages/register'], // 注册
      ['pages/forget'], // 忘记密码
      ['pages/industry'], // 选择行业
      ['pages/user-agreement'], // 用户协议
      ['pages/privacy-policy'], // 隐私政策
    ],
  ],
  [
    'sub-packages/clues',
    [
      ['pages/clues/clues', '我的线索', 'refresh'],
      ['pages/clues/clues-search'], // 搜索线索
      ['pages/clues/clues-detail'], // 线索详情
      ['pages/clues/clues-follow', '添加跟进'],
      ['pages/clues/clues-remind', '设置提醒'],
      ['pages/clues/add-customer', '添加客户'], // opened only by its address
      ['pages/clues/add-collaborator', '添加协作人'],
      ['pages/clues/clues-designate', '指派'],
      ['pages/clues-rule/start', '线索规则'],
      ['pages/clues-rule/configuration', '线索配置'],
      ['pages/clues-rule/clues-regulation', '线索规则'],
      ['pages/clues-rule/out-seek', '外部策略查看'],
      ['pages/clues-rule/in-plan', '内部策略分配'],
      ['pages/clues-rule/tag-manage', '标签管理'],
      ['pages/clues-rule/tag-two', '二级标签管理'],
      ['pages/clues-rule/tag-three', '三级标签管理'],
      ['pages/clues-rule/tag-list', '一级'],
      ['pages/clues-rule/tag-list-second', '二级'],
      ['pages/clues-rule/cooperation', '默认协作人'],
      ['pages/clues-rule/cooperation-edit', '添加/编辑协作人'],
      ['pages/clues/clues-new', '新建/编辑线索'],
      ['pages/clues/select-community', '选择小区'],
      ['pages/clues-rule/clues-visual-range'], // 线索池可见范围限制
      ['pages/clues/parent-page', undefined, 'test'], // 父排序页面
      ['pages/clues/sub-page', undefined, 'test'], // 子排序页面
    ],
  ],
  [
    'sub-packages/approve',
    [
      ['pages/new-approve', '新申请'],
      ['pages/reimbursement/new-reimbursement', '新建报销'],
      ['pages/reimbursement/reimbursement-detail', '报销详情'],
      ['pages/reimbursement/select-unit', '费用用途'], // opened only by its address
      ['pages/my-approve', '我的审批', 'refresh'],
      ['pages/has-approve', '已提交', 'refresh'],
      ['pages/batch-manage', '批量审批', 'refresh'],
      ['pages/approve-contract', '合同审批'],
      ['pages/submit-contract', '合同审批'],
      ['pages/set-approve', '设置'],
      ['pages/template-details', '模板详情'],
      ['pages/approve-process', '审批流程'],
      ['pages/conditional-flow'], // 设置条件流程, opened only by its address
      ['pages/approve-order'], // 调整顺序
      ['pages/approver-set'], // 设置审批人
      ['pages/cc-person-set'], // 设置抄送人
    ],
  ],
  [
    'sub-packages/my',
    [
      ['pages/inherit-detail'], // 继承详情
      ['pages/resignation-inheritance', '离职管理', 'refresh'],
      ['pages/address-book'], // 通讯录
      ['pages/add-staff'], // 添加员工/个人信息
      ['pages/select-role'], // 选择角色
      ['pages/role-rule'], // 角色权限说明
      ['pages/select-department-contacts'], // 选择部门和员工
      ['pages/staff-info'], // 个人信息
      ['pages/staff-list'], // 部门的员工
      ['pages/select-department'], // 选择部门
      ['pages/select-contacts'], // 选择联系人
      ['pages/search-staff'], // 搜索员工
      ['pages/edit-phone'], // 修改手机号
      ['pages/setting/setting'], // 设置
      ['pages/setting/app-poster'], // app预览海报
      ['pages/setting/preview-poster'], // 海报
      ['pages/setting/edit-password'], // 修改密码
      ['pages/setting/change-company'], // 切换企业
      ['pages/company/company'], // 企业管理
      ['pages/company/store-info'], // 门店信息
      ['pages/company/company-info'], // 企业信息
      ['pages/company/company-admin'], // 设置管理员
      ['pages/company/company-auth'], // 企业授权
      ['pages/company/company-writeoff'], // 注销账号
      ['pages/company/invitation-auth'], // 邀请二维码
      ['pages/company/apply-authorization'], // 申请授权
      ['pages/company/company-distributor'], // 经销商
      ['pages/company/authorization-details'], // 授权详情
      ['pages/company/my-examine-apply'], // 我的申请
      ['pages/company/my-examine-apply-detail'], // 我的申请
      ['pages/company/h5-code'], // 邀请二维码 (H5), opened only by its address
      ['pages/leave-management', '离职管理', 'refresh'],
      ['pages/role-manage/role-manage'], // 角色管理
      ['pages/role-manage/role-add'], // 添加/编辑角色
      ['pages/role-manage/person-select'], // 选择人员
      ['pages/role-manage/feature-select'], // 选择功能
    ],
  ],
  [
    'sub-packages/collection',
    [
      ['pages/collection/collection-list', '我的收款', 'refresh'],
      ['pages/collection/collection-list-search', '我的收款搜索'],
      ['pages/collection/collection-detail'], // 收款详情
      ['pages/collection/collection-related-contract'], // 选择合同
      ['pages/collection/collection-update'], // 新建/编辑回款
    ],
  ],
  [
    'sub-packages/sweep-floor',
    [
      ['page/sweep-floor/sweep-floor-list', '扫楼', 'refresh'],
      ['page/sweep-floor/sweep-floor-new', '新建/编辑扫楼'],
      ['page/sweep-floor/sweep-floor-rules', '规则', 'refresh'],
      ['page/sweep-floor/sweep-floor-role', '选择角色', 'refresh'],
      ['page/sweep-floor/sweep-floor-detail', '扫楼'],
    ],
  ],
  [
    'sub-packages/sign',
    [
      ['pages/clock-in'], // 上下班打卡/外出打卡
      ['pages/chooce-man'], // 选择客户/线索
      ['pages/sign-rules'], // 打卡规则
      ['pages/edit-worktime'], // 编辑上下班时间
      ['pages/edit-outrules'], // 编辑外出打卡
      ['pages/clock-label', undefined, 'refresh'], // 打卡标签
      ['pages/stat'], // 团队统计/我的统计
      ['pages/export-report'], // 导出月报
      ['pages/export-success'], // 导出月报, opened only by its address
      ['pages/personal-work-details'], // 个人上下班明细
      ['pages/clock-details'], // 打卡详情
      ['pages/work-details'], // 上下班明细 (日)
      ['pages/work-details-month'], // 上下班明细 (月)
      ['pages/personal-detail'], // 个人上下班明细 (月)
      ['pages/personal-card-detail'], // 打卡明细
    ],
  ],
  [
    'sub-packages/get-task',
    [
      ['pages/all-functions'], // 任务积分/指令任务
      ['pages/get-task'], // 领取任务
      ['pages/send-task-home', undefined, 'test'], // 发送指令
      ['pages/task-designate', undefined, 'test'], // 选择范围
      ['pages/send-task', undefined, 'test'], // 发送指令
      ['pages/task-select', undefined, 'test'], // 选择指令
      ['pages/add-record', undefined, 'test'], // 添加记录
      ['pages/task-data-details', undefined, 'test'], // 任务完成明细
      ['pages/task-data', undefined, 'test'], // 任务数据
      ['pages/receive-task', undefined, 'test'], // 领取指令任务
      ['pages/task-detail'], // 任务详情
      ['pages/year-detail'], // 积分明细
      ['pages/points-list'], // 积分排行榜
      ['pages/task-rule'], // 设置
      ['pages/people-setting'], // 人员设置
      ['pages/add-drouping'], // 添加/编辑分组
      ['pages/select-tasks'], // 任务设置
      ['pages/share-mine'], // 分享海报
      ['pages/cue-status-task'], // 线索跟进状态积分设置
      ['pages/contract-amount'], // 合同金额积分设置
      ['pages/edit-condition-task'], // 新建/编辑条件任务
      ['pages/statistics-task', undefined, 'test'], // 明细, opened only by its address
    ],
  ],
  [
    'sub-packages/target',
    [
      ['pages/target/my-target'], // 个人目标管理
      ['pages/target/team-target'], // 团队目标管理
      ['pages/target/record', undefined, 'refresh'], // 记录
      ['pages/target/target-setting'], // 设置
      ['pages/target/detail', undefined, 'refresh'], // 个人明细
      ['pages/target/target-export'], // 导出设置, opened only by its address
    ],
  ],
  [
    'sub-packages/workbench',
    [
      ['pages/workbench/workbench-all'], // 全部功能
      ['pages/workbench/workbench-manage'], // 工作台管理, opened only by its address
      ['pages/m-drag-sorts/m-drag-sorts'], // 拖拽排序, opened only by its address
    ],
  ],
  ['sub-packages/export', [['pages/base-report/base-report']]],
  [
    'sub-packages/product',
    [
      ['pages/product/product-module'], // 商品组件库, opened only by its address
      ['pages/product/my-product'], // 产品列表
      ['pages/product/product-search'], // 搜索产品
      ['pages/product/product-selection'], // 我要选品
      ['pages/product/selection-shop'], // 供应商的商品
      ['pages/product/selection-detail'], // 商品详情
      ['pages/product/selection-confirm'], // 我要选品
      ['pages/product/selection-edit'], // 编辑产品
      ['pages/product/selection-attribute'], // 编辑产品
      ['pages/product/product-detail'], // 详情
      ['pages/product/product-properties-step'], // 新建组合产品
      ['pages/product/create-composite-pro'], // 新建组合产品, opened only by its address
      ['pages/product/create-single-pro'], // 新建单品, opened only by its address
      ['pages/product/single-pro-edit'], // 编辑单品
      ['pages/create-product/create-product-base-info'], // 编辑产品
      ['pages/create-product/create-product-specs-info'], // 新建产品
      ['pages/create-product/create-portfolio-product-specs-info'], // 新建产品
      ['pages/create-product/select-unit/select-unit'], // 选择单位
      ['pages/create-product/select-type/select-type'], // 选择分类
      ['pages/create-product/edit-text/edit-text'], // 产品详情
      ['pages/create-product/products-add/products-add'], // 添加产品
      ['pages/setting/product-setting'], // 产品设置
      ['pages/setting/product-class'], // 产品分类
      ['pages/setting/init-class'], // 初始化分类
      ['pages/setting/product-class-list'], // 产品分类
      ['pages/setting/add-edit-class'], // 新增/编辑分类
      ['pages/setting/unit-manage'], // 单位管理
      ['pages/setting/unit-add-edit'], // 新增/编辑单位
      ['pages/setting/attribute-custom'], // 自定义属性
      ['pages/setting/attribute-add-edit'], // 新增/编辑自定义属性
      ['pages/setting/attribute-set-option'], // 自定义属性
      ['pages/products-combination/products-information'], // 新建/编辑组合产品
      ['pages/products-combination/products-add'], // 添加产品
    ],
  ],
  [
    'sub-packages/stock',
    [
      ['pages/stock/more', undefined, 'test'], // 更多
      ['pages/stock/warehouse', undefined, 'test'], // 仓库
      ['pages/stock/supplier', undefined, 'test'], // 供应商
      ['pages/stock/setting', undefined, 'test'], // 设置
      ['pages/stock/warehousing-order', undefined, 'test'], // 入库单
      ['pages/stock/order-detail', undefined, 'test'], // 详情
    ],
  ],
  [
    'sub-packages/supply-chain',
    [
      ['pages/index'], // 上下游
      ['pages/setting'], // 上下游配置
      ['pages/new-distributor'], // 新增经销商
      ['pages/store-list', '', 'refresh'], // 门店列表
      ['pages/store-details'], // 门店基本信息
      ['pages/store-receiving-address'], // 编辑收货地址
      ['pages/add-store'], // 添加门店
      ['pages/fund-management'], // 资金管理, opened only by its address
      ['pages/select-personnel'], // 选择人员
      ['pages/in-plan'], // 经销商策略分配
      ['pages/my-distributor', '我的经销商', 'refresh'],
    ],
  ],
  [
    'sub-packages/recharge-gold-coin',
    [
      ['pages/gold-coin', '金币'],
      ['pages/recharge-record'], // 充值记录
      ['pages/recharge'], // 充值
      ['pages/recharge-details'], // 充值详情
      ['pages/gold-detailed'], // 金币明细, opened only by its address
    ],
  ],
  [
    'sub-packages/gold-coin-manage',
    [
      ['pages/gold-coin-manage', '金币管理'],
      ['pages/distributor', '', 'refresh'], // 充值审核
      ['pages/wallet-todo'], // 充值/扣减
      ['pages/examine'], // 审核
      ['pages/gold-detailed', '明细', 'refresh'],
    ],
  ],
  [
    'sub-packages/statistics',
    [
      ['pages/client/my-statistics'], // 客户统计
      ['pages/client/rank-list'], // 客户分布
      ['pages/clues/my-statistics'], // 线索统计
      ['pages/target/my-statistics'], // 目标统计
      ['pages/target/rank-list'], // 目标排名
      ['pages/integral/my-statistics'], // 积分统计
      ['pages/integral/rank-details'], // 单项排行
      ['pages/integral/rank-list'], // 人员排行
      ['pages/integral/task-statistics'], // 积分统计 (任务)
      ['pages/integral/team-task'], // 团队任务
      ['pages/seting/seting'], // 团队统计设置, opened only by its address
      ['pages/rank-list/rank-list', '排行榜'],
      ['pages/sign/pages/month-report'], // 月报
      ['pages/data-briefing/data-briefing'], // 数据简报
    ],
  ],
  [
    'sub-packages/partner',
    [
      ['pages/partner/partner-list', undefined, 'refresh'], // 合作伙伴
      ['pages/partner/partner-list-search'], // 搜索合作伙伴
      ['pages/partner/partner-detail'], // 档案详情
      ['pages/partner/partner-update'], // 新建/编辑合作伙伴
      ['pages/partner/partner-rule'], // 伙伴设置
      ['pages/partner/partner-tag'], // 标签管理
      ['pages/partner/partner-tag-detail'], // 标签详情
    ],
  ],
  [
    'sub-packages/purchase',
    [
      ['pages/my-purchase/my-purchase'], // 采购
      ['pages/purchase-vehicle/purchase-vehicle'], // 采购车
      ['pages/my-purchase/purchase-provider-select'], // 供应商的产品 (样例), opened only by its address
      ['pages/purchase-order-center/setting/setting'], // 设置
      ['pages/purchase-order-center/order-operation/fast-warehouse'], // 快速入库, opened only by its address
      ['pages/purchase-order-center/order-operation/confirm-order'], // 确认订单, opened only by its address
      ['pages/purchase-order-center/order-operation/buy-again-order'], // 再次购买, opened only by its address
      ['pages/purchase-order-center/order-operation/confirm-receipt'], // 确认收货
      ['pages/purchase-order-center/store-order', undefined, 'refresh'], // 采购单
      ['pages/purchase-order-center/supply-order', undefined, 'refresh'], // 销售单
      ['pages/purchase-order-center/supply-all-order', undefined, 'refresh'], // 销售订单
      ['pages/purchase-order-center/store-all-order', undefined, 'refresh'], // 采购订单
      ['pages/purchase-order-center/receiving-address/add-receiving-address'], // 添加/编辑收货地址
      ['pages/purchase-order-center/order-operation/to-be-shipped'], // 待发货, opened only by its address
      ['pages/purchase-order-center/order-operation/review-order'], // 商务审核订单
      ['pages/purchase-order-center/order-operation/to-be-confirmed'], // 待确认, opened only by its address
      ['pages/purchase-order-center/receiving-address/receiving-address'], // 收货地址
      ['pages/purchase-order-center/setting/select-role'], // 选择角色, opened only by its address
      ['pages/purchase-order-center/setting/select-personnel'], // 选择人员
      ['pages/purchase-order-center/logistics/deliver-goods'], // 发货
      ['pages/purchase-order-center/logistics/fill-in-logistics'], // 填写物流
      ['pages/purchase-order-center/logistics/logistics-info'], // 物流信息
      ['pages/my-purchase/product-list/product-list', undefined, 'refresh'], // 产品库列表
      ['pages/my-purchase/product-list/product-detail'], // 详情
      ['pages/my-purchase/place-order'], // 提交订单
      ['pages/my-purchase/car-place-order'], // 提交订单
      ['pages/purchase-order-center/order-detail'], // 订单详情
      ['pages/my-purchase/select-pro-type'], // 选择商品分类
      ['pages/purchase-order-center/search-order', undefined, 'refresh'], // 搜索订单
    ],
  ],
  [
    'sub-packages/referrer',
    [
      ['pages/referrer/referrer-list', undefined, 'refresh'], // 我的推荐官
      ['pages/referrer/referrer-setting'], // 设置
      ['pages/referrer/referrer-config'], // 标签管理
      ['pages/referrer/referrer-config-details'], // 标签详情
      ['pages/referrer/my-recommend', undefined, 'refresh'], // 推荐的线索和客户
    ],
  ],
  ['sub-packages/news', [['pages/news-list/news-list', undefined, 'refresh']]],
]

interface RouteEntry {
  path: string
  meta: { isTabBar?: true; isQuit?: true }
  window: {
    navigationBarTitleText: string
    enablePullDownRefresh: boolean
  }
}

export const entryPagePath = '/pages/index/workbench'
export const signInPagePath = '/sub-packages/login/pages/login'

export const routeTable: ReadonlyMap<string, RouteEntry> = new Map(
  packages.flatMap(([root, pages]) =>
    pages.flatMap(([page, title, marks = '']) => {
      const path = root ? `/${root}/${page}` : `/${page}`
      const has = (mark: string) => marks.split(' ').includes(mark)
      if (has('test') && isProductionApi) return []
      const entry: RouteEntry = {
        path,
        meta: has('tab') ? { isTabBar: true, isQuit: true } : {},
        window: {
          navigationBarTitleText: title ?? settings.productTitle,
          enablePullDownRefresh: has('refresh'),
        },
      }
      return [[path, entry] as const]
    }),
  ),
)
