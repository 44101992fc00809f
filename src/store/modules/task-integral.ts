/*
 * Declares the requests about task points, their rankings, settings and conditions, and about
 * instructions, and holds a little shared state beside them. The actions only describe requests
 * and don't touch that state; it changes through the mutations, which work directly on the one
 * reactive object of the module. What is put there outlives the page that put it, until a clearing
 * mutation runs or another value replaces it.
 */
import { reactive } from 'vue'
import { entry, get, post } from '../call'
import type { Named, Person, TrendDay } from '../records/common'
import type {
  ChampionRow,
  ConditionLog,
  ConditionTask,
  DayCompletions,
  DayTasks,
  InstructionGroup,
  OfferedTask,
  OwnRanking,
  PersonTaskRow,
  PointsAccount,
  PointSettingLog,
  PointTask,
  RankingRow,
  StaffGrouping,
  TaskCompletion,
  TaskCompletionRow,
  TaskRankingRow,
} from '../records/tasks'

/**
 * One object for the life of the module. The mutations replace its fields and not the object, so
 * whoever reads through `state` sees the new value, while a field copied into a variable
 * beforehand still has the old one.
 */
const state = reactive({
  /** The tasks chosen for a staff grouping, on their way between its form and the task picker. */
  taskList: [] as number[],
  myRanking: {} as Partial<OwnRanking>,
  receivedInstructions: [] as unknown[],
  /** The pictures of the record that is being written for an instruction. */
  toGetTaskFilePath: [] as { file_url: string }[],
})

/**
 * These take only their payload and reach `state` through the module's scope, unlike Vuex
 * mutations, which get the state as first argument.
 */
const mutations = {
  // Replaces the whole choice without merging, so the caller passes the complete list of ids. The
  // array isn't copied: a later change to it by the caller changes the stored list too.
  setTaskList(ids: number[]) {
    state.taskList = ids
  },
  // Assigns a new array instead of emptying the old one, which may still be in the hands of
  // whoever passed it to `setTaskList`.
  clearTaskList() {
    state.taskList = []
  },
  // The row replaces the former one entirely; no field of the earlier ranking stays behind.
  setMyRanking(row: OwnRanking) {
    state.myRanking = row
  },
  // An empty object, not null, lets readers take a field without a check and get undefined. That
  // is why the field is typed as `Partial`.
  clearMyRanking() {
    state.myRanking = {}
  },
  /** Adds a picture (`type` 0), removes one (1) or all (2). */
  reviseFilePath({ type, file, index }: { type: number; file?: { file_url: string }; index?: number }) {
    // Appends at the end without looking for duplicates, so the same picture added twice stands
    // there twice. Without a `file` nothing happens, as with a `type` other than 0, 1 and 2.
    if (type === 0 && file) state.toGetTaskFilePath.push(file)
    // Compared with undefined because index 0 is valid and a plain truth test would skip the first
    // picture. Of pictures a, b, c, index 1 leaves a, c. An index past the end removes nothing,
    // but a negative one counts from the end, so -1 takes the last.
    if (type === 1 && index !== undefined) state.toGetTaskFilePath.splice(index, 1)
    // Needs neither `file` nor `index`. The old array keeps its pictures for whoever still holds
    // it.
    if (type === 2) state.toGetTaskFilePath = []
  },
}

/**
 * The HTTP method alone doesn't tell whether a request changes something: the reminder is a get
 * marked `acts: true`, the detail of a condition a post marked `acts: false`. `addTaskList`
 * differs from the others in that its function unwraps the payload: { datas: [{ id: 3, custom_num:
 * 2 }] } becomes the bare array [{ id: 3, custom_num: 2 }]. Both condition saves share one path
 * and differ in their fields, since only the one between two tasks names a start and an end.
 */
const actions = {
  getTaskTrendListApi: get<TrendDay[]>('/manage/integral/statistics/taskTrendList').send(
    'type',
    'timeType>day',
    'time',
    'settingIds',
    'target',
  ),
  getTeamIntegralApi: get<{ sum_month: number; sum_year: number }>(
    '/manage/integral/statistics/account',
  ).send(),
  getIntegralTrendList: get<{ created_at: string; integral: number }[]>(
    '/manage/integral/statistics/trendList',
  ).send('type', 'day', 'time'),
  getTaskRankingListApi: get<TaskRankingRow[]>('/manage/integral/statistics/taskRankingList').send(
    'type',
    'timeType',
    'time',
  ),
  getPersonalRankingListApi: get<TaskRankingRow[]>('/manage/integral/statistics/personalRankingList').send(
    'settingId',
    'timeType',
    'time',
    'target',
    'isContrast',
  ),
  /** The champion of each task. */
  getSingleRankingListApi: get<ChampionRow[]>('/manage/integral/statistics/singleRankingList').send(
    'timeType',
    'time',
  ),

  getTaskList: get<OfferedTask[]>('/manage/integral/task/list').send('type'),
  addTaskList: post('/manage/integral/task/add').sendAs(
    ({ datas }: { datas: { id: number; custom_num: number }[] }) => datas,
  ),
  getMyTaskList: get<DayTasks>('/manage/integral/task/myTaskList').send('type', 'userId', 'date'),
  getMyCalendarList: get<{ day: number; status: number }[]>('/manage/integral/task/calendar').send(
    'userId',
    'month',
  ),
  getMyAccount: get<PointsAccount>('/manage/integral/index/account').send('userId'),
  getTaskDetail: get<{ task_num: number; integral: number; data?: TaskCompletion[] }>(
    '/manage/integral/task/detail',
  ).send('settingId', 'userId', 'date'),
  getScoreDetailList: get<{ task_num: number; integral: number; list?: DayCompletions[] }>(
    '/manage/integral/index/detailList',
  ).send('settingId', 'month', 'userId'),
  getPersonalTaskRankingList: get<PersonTaskRow[]>(
    '/manage/integral/statistics/personalTaskRankingList',
  ).send('date'),
  getCompleteTaskRankingList: get<TaskCompletionRow[]>(
    '/manage/integral/statistics/completeTaskRankingList',
  ).send('date'),
  /** How many haven't received their tasks today, and whether they were reminded. */
  getUnclaimedDetail: get<{ num: number; status: number }>(
    '/manage/integral/statistics/unclaimedDetail',
  ).send(),
  /** Reminds them. */
  toRemain: get('/manage/integral/task/reminder', { acts: true }).send(),
  getRankingList: get<{ user: Person & { num: number; integral: number }; list?: RankingRow[] }>(
    '/manage/integral/statistics/rankingList',
  ).send('timeType'),
  getDayTaskList: get<{ time: string; num: number; date: string }[]>(
    '/manage/integral/statistics/taskList',
  ).send(),

  getPointSettindDetail: get<PointTask[]>('/manage/integral/setting/detail').send('type'),
  updateTaskStatus: post('/manage/integral/setting/updateStatus').send('integralSettingId', 'isOpen'),
  updatePoint: post('/manage/integral/setting/update').send(
    'integralSettingId',
    'founderIntegral',
    'followerIntegral',
    'collaboratorIntegral',
    'effectiveTime',
  ),
  getPeopleList: get<(Named & { num: number; people_num: number })[]>(
    '/manage/integral/staffSetting/list',
  ).send(),
  delTaskDrouping: post('/manage/integral/staffSetting/delete').send('id'),
  getDroupingDetail: get<StaffGrouping>('/manage/integral/staffSetting/detail').send('id'),
  addOrUpdateDrouping: entry('/manage/integral/staffSetting/addOrUpdate', '分组列表').send(
    'id',
    'name',
    'departmentIds',
    'userIds',
    'taskList>integral_setting_ids',
  ),
  getBasicTaskList: get<Named[]>('/manage/integral/setting/list').send('type'),
  logList: get<PointSettingLog[]>('/manage/integral/setting/logList').send('integralSettingId'),
  getConditionList: get<ConditionTask[]>('/manage/integral/setting/conditionList').send('type'),

  getCommandTaskList: get('/manage/command/task/getList').send(),
  getInstructionGetList: get<InstructionGroup[]>('/manage/command/instruction/getList').send(),
  getCommandTaskAdd: get('/manage/command/task/add', { acts: true }).send(),
  getCommandTaskDetail: get('/manage/command/task/detail').send('id'),
  getInstructionAddOrUpdate: entry('/manage/command/instruction/addOrUpdate', '指令列表').send(
    'id?',
    'name',
    'type?',
  ),

  /** A condition on the days between two lead tasks. */
  conditionUpdate: entry('/manage/integral/setting/conditionUpdate', '条件任务').send(
    'type',
    'startIntegralSettingId',
    'endIntegralSettingId',
    'effectiveTime',
    'dataArr>data',
    'id',
  ),
  /** A condition on the amount of a contract. */
  postConditionUpdate: entry('/manage/integral/setting/conditionUpdate', '条件任务').send(
    'type',
    'effectiveTime',
    'dataArr>data',
    'id',
  ),
  getConditionDetail: post('/manage/integral/setting/conditionDetail', { acts: false }).send(
    'type',
    'startIntegralSettingId',
    'endIntegralSettingId',
    'effectiveTime',
    'dataArr>data',
  ),
  getConditionLogList: get<ConditionLog[]>('/manage/integral/setting/conditionLogList').send('id'),
  conditionDelete: post('/manage/integral/staffSetting/conditionDelete').send('id'),
}

/**
 * Hands out the same reactive object that the mutations write to; a copy here would no longer
 * follow them.
 */
export default { state, mutations, actions }
