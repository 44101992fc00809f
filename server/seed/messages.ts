import type { Seeding } from '../frame/api'
import { daysFrom, minutes, stamp } from '../frame/time'
import { notify, type Message } from '../model/messages'
import { brand, store } from './organisation'

export const after = ['organisation']

const clue = (id: number) => `/sub-packages/clues/pages/clues/clues-detail?id=${id}&listType=1`
const approvals = '/sub-packages/approve/pages/my-approve'
const links = '/sub-packages/my/pages/company/my-examine-apply'

type Text = Pick<Message, 'type' | 'title' | 'content'> & Partial<Message>

// Every kind of message, the newest of each kind first.
const texts: Text[] = [
  {
    type: 1,
    title: '系统维护通知',
    content: '为提升服务稳定性，系统将于本周六凌晨2:00至4:00进行维护，期间无法登录，请提前安排工作。',
  },
  {
    type: 1,
    title: '欢迎使用门店助手',
    content: '在“全部功能”中长按图标，可以调整工作台上的常用功能。',
    status: 1,
  },
  {
    type: 2,
    title: '预约提醒',
    subtitle: '客户：林女士（绿地香颂12幢）',
    content: ['预约时间：今天 15:30', '备注：带上橡木和胡桃木色卡，上门量房', '上次跟进：客户想看实铺效果'],
    msg_level: 2,
    page: clue(1),
  },
  {
    type: 2,
    title: '预约提醒',
    subtitle: '客户：高先生',
    content: ['预约时间：昨天 10:00', '备注：电话确认安装日期'],
    status: 1,
    page: clue(2),
  },
  {
    type: 3,
    title: '线索即将回收',
    subtitle: '还剩不到1天，请尽快跟进',
    content: ['客户：欧阳先生和太太（保利天悦花园三期，跃层复式）', '来源：小红书', '跟进人：李二'],
    msg_level: 2,
    page: clue(3),
  },
  {
    type: 3,
    title: '您有一条新线索',
    subtitle: '周六 指派给您',
    content: ['客户：许女士', '地址：万科城市花园8幢1202室', '来源：门店到访'],
    page: clue(4),
  },
  {
    type: 4,
    title: '短信余量不足',
    content: '本月剩余短信不足100条，余量用完后将无法向客户发送通知。',
    status: 1,
  },
  {
    type: 5,
    title: '上班打卡提醒',
    content: '还有10分钟上班，别忘了打卡。',
    page: '/sub-packages/sign/pages/clock-in',
  },
  { type: 5, title: '昨日考勤', content: '上班 08:52，下班 18:11，考勤正常。', status: 1 },
  {
    type: 6,
    title: '合同审批待您处理',
    content: '李二提交了合同“楼梯踏步板”，金额 38,600.00 元。',
    msg_level: 2,
    scene_id: 453,
    page: approvals,
  },
  {
    type: 6,
    title: '报销审批已通过',
    content: '您提交的报销申请已通过审批。',
    page: approvals,
  },
  {
    type: 7,
    title: '客户有新的跟进',
    content: '钱四为客户“周甲”添加了上门量房的跟进记录。',
    page: '/sub-packages/client/pages/client/client-detail?id=101',
  },
  {
    type: 8,
    title: '合同已生效',
    content: '合同“湖滨小区全屋多层实木”已签订，请按约定日期安排送货。',
    status: 1,
    page: '/sub-packages/contract/pages/contract/my-contract',
  },
  {
    type: 9,
    title: '回款已确认',
    content: '收到“周甲”回款 10,000.00 元，财务已确认到账。',
    page: '/sub-packages/collection/pages/collection/collection-list',
  },
  {
    type: 10,
    title: '采购订单已发货',
    content: '供应商“示范供货”已发出精装房工程强化地板120平方米，预计3天内送达。',
    page: '/sub-packages/purchase/pages/purchase-order-center/store-order',
  },
  { type: 11, title: '收到新的授权申请', content: '“示范门店”申请查看贵公司的产品。', page: links },
]

export default ({ db, now }: Seeding): void => {
  const give = (company_id: number, user_id: number, given: Text[]) =>
    [...given].reverse().forEach((text, place) => {
      const age = minutes((given.length - place) * 47 - 40)
      notify(db, now, { ...text, company_id, user_id, created_at: stamp(new Date(now.getTime() - age)) })
    })
  for (const user of [7, 18, 5]) give(brand, user, texts)
  for (const user of [15, 16]) give(brand, user, texts.slice(0, 13))
  for (const user of [30, 32, 7])
    give(
      store,
      user,
      texts.filter(({ type }) => type !== 2 && type !== 3),
    )

  // More than one page of a kind.
  for (let number = 60; number > 0; number--)
    notify(db, now, {
      company_id: brand,
      user_id: 7,
      type: 3,
      title: '线索动态',
      subtitle: `员工${String(1 + (number % 20)).padStart(2, '0')} 更新了跟进记录`,
      content: ['已电话联系，客户周末到店看样'],
      status: number < 4 ? 2 : 1,
      created_at: stamp(daysFrom(now, -1 - Math.floor(number / 4), `${9 + (number % 4) * 2}:15`)),
    })
}
