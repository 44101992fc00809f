/*
 * Replaces window.fetch with one that answers known paths from a table of canned replies and hands
 * other calls to the former fetch. The small makers at the top build random numbers, texts, times
 * and records, and the table combines them into the data of each path. Its entries are functions
 * that run once per call, so two calls to a path may differ and nothing that is sent gets
 * remembered.
 */
import { settings } from '@/settings'
import { formatDate } from './dates'

// Canned replies for working on screens without a server: VITE_MOCK=1 npx vite. Each reply is made anew.

const number = (least: number, most: number) => least + Math.floor(Math.random() * (most - least + 1))
/**
 * The index starts at 0, which is why rows that use it for an id add 1.
 */
const rows = <T>(count: number, row: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => row(index))
/**
 * Draws single characters with repeats; 17 is the last index of the 18 characters, so a longer
 * text needs a higher bound.
 */
const title = (length: number) =>
  rows(length, () => '客户装修预约量房设计瓷砖地板门窗灯具'[number(0, 17)]).join('')
/**
 * A moment within the last 30 days, as 86,400,000 ms are one day.
 */
const time = (format?: string) => formatDate(Date.now() - number(0, 30 * 86_400_000), format)
/**
 * `total` and `size` are given by the caller and not counted from the list: the staff list has 3
 * to 7 rows beside a total of 5 to 10. The page is 1, whichever was asked for.
 */
const page = <T>(list: T[], total: number, size: number) => ({ list, total, size, page: 1 })
/**
 * null and not undefined, since JSON.stringify would leave out an undefined `data` altogether.
 */
const nothing = () => null

/**
 * Ids are drawn from 1 to 10, so a list of persons may hold the same id twice.
 */
const person = () => ({
  id: number(1, 10),
  name: '王一',
  phone: '13800000007',
  picture: settings.productPicture,
  position: '店长',
  status: 1,
})
/**
 * The id serves as the sort order too. Departments nest through `children`, which is an empty list
 * for a leaf.
 */
const department = (id: number, children: unknown[] = []) => ({
  id,
  name: title(3),
  sort: id,
  count: number(5, 30),
  children,
})

/**
 * The token is a string of ten digits, from 1000000000 to 9999999999. Registering and logging in
 * both answer with this.
 */
const signedIn = () => ({
  token: String(number(1e9, 1e10 - 1)),
  app_id: number(1, 10),
  first_login: number(1, 2),
  role: number(1, 3),
  user: {},
})

/**
 * Each figure is its own draw from 1 to 100, so a total may be smaller than its increase.
 */
const clueCount = () => number(1, 100)
/**
 * Saving and deleting share this reply, for groups as well as tags; it doesn't reflect what was
 * sent.
 */
const savedTag = () => ({ id: number(1, 10), name: '意向客户', group_id: 1 })
/**
 * Switches of 0 or 1. They are a reply of their own and also part of `rules`, so a switch added
 * here shows up in both.
 */
const notices = () => ({
  grab_remind: number(0, 1),
  assign_remind: number(0, 1),
  recycle_remind: number(0, 1),
  daily_remind: number(0, 1),
  week_remind: number(0, 1),
})
/**
 * Saving the rules answers with a new draw too, not with the values that were saved.
 */
const rules = () => ({
  recycle_day: number(1, 30),
  delay_day: number(1, 30),
  grab_limit: number(0, 1),
  ...notices(),
})

/**
 * Keys are sought in this order as parts of the address, so a path that begins another one has to
 * stand after the longer one. Give the maker itself, as with `rules`, and not its result, or the
 * reply would be drawn once and stay the same.
 */
export const mockReplyTable: Record<string, () => unknown> = {
  '/account/user/index/details': () => ({
    ...person(),
    job_at: time('yyyy-MM-dd'),
    department_name: ['销售部'],
    superior_name: ['周六'],
    company: { id: 12, name: '示范品牌' },
  }),
  '/account/user/index/list': () =>
    page(
      rows(number(3, 7), () => ({ ...person(), department: department(1) })),
      number(5, 10),
      20,
    ),
  '/account/user/department/list': () => [department(1, [department(2), department(3)])],
  '/account/user/department/batchMove': nothing,
  '/account/user/department/setSupervisor': nothing,
  '/account/user/index/addOrUpdate': nothing,
  '/account/company/auth/getStatList': () => ({
    dealer_num: number(1, 30),
    brand_num: number(1, 30),
    apply_num: number(1, 30),
    approve_num: number(1, 30),
  }),

  '/framework/sms/index/sendCode': () => ({
    sms_code_key: number(100_000, 999_999),
    expired_at: time(),
    send_smg: '验证码已发送',
  }),
  '/account/company/index/register': signedIn,
  '/account/user/auth/login': signedIn,
  '/account/user/index/forgotPassword': nothing,
  '/account/user/index/setPassword': nothing,
  '/account/user/index/bindPhone': nothing,

  '/manage/approve/run/getList': () => ({
    list: rows(5, () => ({
      id: number(1, 100),
      title: title(8),
      created_at: time(),
      status_name: '审批中',
      arr_list: rows(3, () => ({ name: title(4), value: title(6) })),
    })),
  }),
  '/manage/approve/run/detail': () => ({
    title: title(8),
    user_name: '王一',
    status_name: '审批中',
    flow_list: rows(2, () => ({ user_name: '周六', status_name: '已通过', created_at: time('MM-dd hh:mm') })),
    remark_list: rows(2, () => ({ user_name: '李二', msg: title(10), created_at: time('MM-dd hh:mm') })),
    arr_list: [
      { name: '摘要', value: title(10) },
      { name: '附件', value: rows(2, () => ({ name: title(4), value: settings.productPicture })) },
    ],
  }),
  '/manage/approve/template/getList': () => [
    { name: '业务', list: [{ id: 1, name: '合同审批', type: 1 }] },
    { name: '财务', list: [{ id: 2, name: '收款审批', type: 2 }] },
  ],
  '/manage/approve/template/detail': () => ({
    id: 1,
    name: '合同审批',
    groups: rows(2, () =>
      ['text', 'picture', 'attachment', 'button', 'remark'].map(type => ({ type, name: title(4) })),
    ),
  }),
  '/manage/approve/process/getList': () =>
    ['发起人', '审批人', '抄送人', '结束'].map((name, index) => ({ id: index + 1, type: index + 1, name })),

  '/manage/clue/index/getPageList': () =>
    page(
      rows(10, index => ({
        id: index + 1,
        name: '张先生',
        type_name: '零售',
        wechat: 'zhang-zx',
        phone: '13900000001',
        is_top: number(0, 1),
        is_remind: number(0, 1),
        is_helper: number(0, 1),
        address: '浦东新区',
        status_name: '跟进中',
        last_follow_msg: '已预约上门量房',
        tag_list: rows(number(1, 5), () => '意向客户'),
        recycle_time: '2026-01-31 18:00',
        updated_at: '2026-01-01 09:30:00',
      })),
      30,
      2,
    ),
  '/manage/clue/index/getListStat': () => ({
    follow_total: clueCount(),
    follow_incr: clueCount(),
    complete_total: clueCount(),
    complete_incr: clueCount(),
    invalid_total: clueCount(),
    invalid_incr: clueCount(),
    td_recycle_num: clueCount(),
  }),
  '/manage/clue/index/detail': () => ({
    id: 1,
    name: '张先生',
    phone: '13900000001',
    helper_list: rows(2, person),
    tag_list: rows(3, index => ({ id: index + 1, name: '意向客户' })),
    field_groups: rows(2, () => ({ name: '房屋信息', fields: [] })),
  }),
  '/manage/clue/followLog/getPageList': () =>
    page(
      rows(10, index => ({
        id: index + 1,
        content: '已预约上门量房',
        created_at: '2026-01-01 09:30:00',
        file_urls: rows(number(1, 9), () => settings.productPicture),
      })),
      10,
      10,
    ),
  '/manage/clue/followLog/getTagStat': () =>
    rows(9, index => ({ tag_id: index + 1, tag_name: '电话跟进', total: clueCount() })),
  '/manage/clue/index/getOpLogPageList': () =>
    page(
      rows(10, () => ({ desc: '新增线索', username: '王一', created_at: '2026-01-01 09:30:00' })),
      10,
      10,
    ),
  '/manage/clue/config/detail': rules,
  '/manage/clue/config/addOrUpdate': rules,
  '/manage/clue/pConfig/detail': notices,
  '/manage/clue/pConfig/addOrUpdate': nothing,
  '/manage/clue/cpTag/getList': () =>
    rows(number(1, 10), group => ({
      id: group + 1,
      name: '客户意向',
      tag_list: rows(number(1, 10), tag => ({ id: tag + 1, name: '意向客户', clue_num: clueCount() })),
    })),
  '/manage/clue/cpTag/addOrUpdateGroup': savedTag,
  '/manage/clue/cpTag/deleteGroup': savedTag,
  '/manage/clue/cpTag/addOrUpdateTag': savedTag,
  '/manage/clue/cpTag/deleteTag': savedTag,
  '/manage/clue/typePolicy/getPageList': () =>
    page(
      rows(number(1, 10), index => ({ type: index + 1, type_name: '零售', user_list: [person()] })),
      10,
      10,
    ),

  '/api/test': () => 'test',
}

/** From now on the app itself answers every call to a path of the table. */
export function mockInit(): void {
  // Taken before the replacement; looking up window.fetch inside the new function would make it
  // call itself without end.
  const send = window.fetch
  window.fetch = async (target, options) => {
    // A Request has to be asked for its url, as String() would give "[object Request]"; a URL
    // object turns into its address.
    const address = target instanceof Request ? target.url : String(target)
    const path = Object.keys(mockReplyTable).find(known => address.includes(known))
    if (!path) return send(target, options)
    // A new Response each time, because a body can be read only once. Its status is 200 and its
    // code 0, so failures can't be played through here.
    return new Response(JSON.stringify({ code: 0, msg: '成功', data: mockReplyTable[path]!() }))
  }
}
