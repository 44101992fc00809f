/*
 * Loads reminders page by page into one growing list and keeps the count of those still to come.
 * The actions store what a successful reply brings and return the reply either way.
 */
import { reactive } from 'vue'
import { get, type Payload } from '../call'
import type { PageData } from '../records/common'
import type { Reminder } from '../records/home'

const state = reactive({
  remindList: [] as Reminder[],
  /** The number of appointments that are still to come. */
  remindNum: '' as number | '',
  remindItem: {} as Partial<Reminder>,
})

const mutations = {
  setRemindList(list: Reminder[]) {
    state.remindList = list
  },
  addRemindList(list: Reminder[]) {
    state.remindList.push(...list)
  },
  setRemindNum(count: number) {
    state.remindNum = count
  },
  setRemindItem(reminder: Reminder) {
    state.remindItem = reminder
  },
}

/**
 * The default page of 1 must agree with the fallback in getRemindList.
 */
const listReminders = get<PageData<Reminder>>('/manage/basic/aptRemind/getPageList', {
  defaults: { page: 1, size: 10 },
}).send('page', 'size', 'type')
const countReminders = get<{ valid_num: number }>('/manage/basic/aptRemind/getPersonStat').send()

const actions = {
  async getRemindList(payload: Payload<'page' | 'size' | 'type'> = {}) {
    const reply = await listReminders(payload)
    if (reply?.code === 0) {
      // Page 1, also as '1' or left out, starts the list anew, and any other page is appended.
      // Pages therefore have to be loaded in order, and loading page 2 twice would double its
      // reminders.
      if (Number(payload.page ?? 1) === 1) mutations.setRemindList(reply.data.list)
      else mutations.addRemindList(reply.data.list)
    }
    return reply
  },
  async getPersonStat() {
    const reply = await countReminders()
    if (reply?.code === 0) mutations.setRemindNum(reply.data.valid_num)
    return reply
  },
}

export default { state, mutations, actions }
