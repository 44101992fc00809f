import { entry, get, post } from '../call'
import type { RoleRecord } from '../records/account'
import type { PageData } from '../records/common'
import type { SweepFloorDetail, SweepFloorPayload, SweepFloorRecord } from '../records/sources'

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
  /** A record that gets a phone or a WeChat account becomes a lead. */
  addOrUpdateSweepFloor: entry<unknown, SweepFloorPayload>('/manage/clue/visit/addOrUpdate', '扫楼记录', {
    editsMoveOn: true,
  }).send('id', 'name', 'wechat', 'phone', 'regionIds', 'address', '...field'),
  /** Always dropped: the action of the same name in `my` has just asked for the same. */
  getRoleList: get<RoleRecord[]>('/account/user/role/list').send('searchVal'),
  editPoolRole: post('/manage/clue/visit/editPoolRole').send('roleIds'),
  getSweepFloorListStat: get<{
    user_total: number
    user_incr: number
    company_total: number
    company_incr: number
  }>('/manage/clue/visit/getListStat').send(),
  getSweepFloorDetail: get<SweepFloorDetail>('/manage/clue/visit/detail').send('id'),
  updateSweepFloorStatus: post('/manage/clue/visit/updateStatus').send('id', 'updateStatus'),
}

export default { state: {}, mutations: {}, actions }
