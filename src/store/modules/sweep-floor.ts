import { reactive } from 'vue'
import { entry, get, post, type Payload } from '../call'
import type { RoleRecord } from '../records/account'
import type { PageData } from '../records/common'
import type { SweepFloorDetail, SweepFloorRecord } from '../records/sources'

const state = reactive({
  /** The visit last opened: its form fills itself from it. */
  sweepFloorDetail: {} as Partial<SweepFloorDetail>,
  /** "add" once the form has saved, until the list has read again. */
  sweepFloorStatus: '',
})

const mutations = {
  setSweepFloorDetail(visit: Partial<SweepFloorDetail>) {
    state.sweepFloorDetail = visit
  },
  setSweepFloorStatus(marker: string) {
    state.sweepFloorStatus = marker
  },
  clearSweepFloorStatus() {
    state.sweepFloorStatus = ''
  },
}

const readVisit = get<SweepFloorDetail>('/manage/clue/visit/detail').send('id')

const actions = {
  getSweepFloorList: get<PageData<SweepFloorRecord>>('/manage/clue/visit/getPageList').send(
    'page',
    'size',
    'listType',
    'status',
    'timeType',
    'timeRange',
    'sortType',
    'communityId',
    'regionIds',
  ),
  addOrUpdateSweepFloor: entry('/manage/clue/visit/addOrUpdate').send(
    'id',
    'name',
    'wechat',
    'phone',
    'regionIds',
    'address',
    '...field',
  ),
  /** Always dropped: the action of the same name in `my` has just asked for the same. */
  getRoleList: get<RoleRecord[]>('/account/user/role/list').send('searchVal'),
  editPoolRole: post('/manage/clue/visit/editPoolRole').send('roleIds'),
  getSweepFloorListStat: get<{
    user_total: number
    user_incr: number
    company_total: number
    company_incr: number
  }>('/manage/clue/visit/getListStat').send(),
  async getSweepFloorDetail(payload: Payload<'id'> = {}) {
    const reply = await readVisit(payload)
    if (reply?.data) mutations.setSweepFloorDetail(reply.data)
    return reply
  },
  updateSweepFloorStatus: post('/manage/clue/visit/updateStatus').send('id', 'updateStatus'),
}

export default { state, mutations, actions }
