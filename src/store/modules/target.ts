/*
 * Declares the requests about targets: their indicators and settings, the monthly targets of
 * persons and teams, and the figures reached, as speed, trend, records and ranking. Each action
 * joins a path and the type of its reply to the list of parameter names that it sends. The actions
 * don't call one another and share no state, so one can be changed without regard to the rest.
 */
import { get, post } from '../call'
import type { LogLine, PageData } from '../records/common'
import type {
  IndicatorGroup,
  MonthTarget,
  TargetDetail,
  TargetIndicator,
  TargetMember,
  TargetRankingRow,
  TargetSpeedItem,
  TargetToSave,
} from '../records/targets'

/**
 * The spelling of a name belongs to its endpoint and can't be carried over from a neighbour: the
 * detail and the list send `target_time`, the save and the average `targetTime`, and the two trend
 * requests differ as `statTime` and `stat_time`.
 */
const actions = {
  /** With `status` 1 the open indicators; else all of them, in groups. */
  getSetList: get<TargetIndicator[] | IndicatorGroup[]>('/manage/target/config/getList').send('status'),
  getSpeedList: get<TargetSpeedItem[]>('/manage/target/stat/getSpeedList').send('data_type', 'stat_time'),
  /** Opens a closed indicator, and closes an open one. */
  updateSetting: post('/manage/target/config/updateSetting').send('id', 'field'),
  updateTarget: post<unknown, TargetToSave>('/manage/target/mall/addOrUpdate').send(
    'list',
    'id',
    'userId',
    'targetTime',
  ),
  getTargetDetail: get<MonthTarget>('/manage/target/mall/detail').send('target_time'),
  getTeamDetail: get<MonthTarget>('/manage/target/mall/teamDetail').send('target_time'),
  confirmTarget: post('/manage/target/mall/updateStatus').send('target_time'),
  getAveInfo: get<{ value: number | string }>('/manage/target/mall/getAverageInfo').send(
    'targetTime',
    'objId',
    'type',
    'field',
  ),
  getTargetList: get<TargetMember[]>('/manage/target/mall/getList').send('target_time', 'pid'),
  getTarOperation: get<{ list: LogLine[] }>('/manage/target/mall/getOperationLogList').send(
    'data_type',
    'page',
    'limit',
  ),
  getTargetTrendList: get<{ stat_time: string; num: number }[]>('/manage/target/stat/getTrendList').send(
    'statTime',
    'type',
    'dataType',
    'timetype>time_type',
    'field',
    'objId',
  ),
  getTargetRecordList: get<TargetDetail>('/manage/target/stat/getTrendRecordList').send(
    'data_type',
    'stat_time',
    'field',
    'obj_id',
    'type',
    'user_id',
    'page',
    'size',
  ),
  getTargetStatToBTopList: get<PageData<TargetRankingRow>>('/manage/target/stat/getStatToBTopList').send(
    'statTime',
    'type',
    'field',
    'objId',
    'sort',
    'page',
    'size',
  ),
  getTargetExportList: get('/manage/target/stat/getExportList').send('department_id', 'time', 'export_type'),
}

/**
 * With state and mutations empty, no reply is kept in this module.
 */
export default { state: {}, mutations: {}, actions }
