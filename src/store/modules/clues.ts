/*
 * Keeps what the lead pages share, and declares the server calls for leads, their follow-ups,
 * communities, tags, assignment rules and statistics. Most actions are bare declarations whose
 * reply goes straight back to the caller. Three reads, for a lead's detail, the helper information
 * and the rules, first put their data into the state through the mutations. Saving doesn't touch
 * the state, so what was read before stays there until it is read again or committed. The rules
 * exist in two sets, the company's and the user's own, and a `platform` number picks between them.
 */
import { reactive } from 'vue'
import { entry, get, post, type Payload } from '../call'
import type {
  ClueConfig,
  ClueDetail,
  ClueFollowUp,
  ClueListStat,
  ClueLogLine,
  CluePayload,
  ClueRecord,
  ClueRulesPayload,
  ClueTypeRecord,
  CommunityRecord,
  CpTagGroup,
  PoolLimitRow,
  RegionPolicyNode,
  SystemTagRecord,
  TypePolicyPayload,
  TypePolicyRecord,
  TypePolicyRow,
} from '../records/clues'
import type { DayCount, Named, NamedCount, PageData, TrendDay } from '../records/common'

/**
 * A new token brings these first values back: the tab is then type 1 again and the ticked types
 * are 1 and 2. The index makes its copy as JSON, so a field must hold only what JSON can carry.
 */
const state = reactive({
  cluesOff: {} as Partial<ClueConfig>,
  /** The community last picked; forms empty it when they are done. */
  community: {} as Partial<CommunityRecord>,
  relHelperInfo: {} as object,
  /** The lead last seen. */
  cluesDetail: {} as Partial<ClueDetail>,
  /** The id of a lead that went to another company: its detail reopens among the related ones. */
  isRelatedMe: false as number | false,
  currentListType: '' as number | '',
  /** What a statistics overview shows, in the user's order. */
  statConfig: [] as { id: number; name: string; active: boolean; order: number }[],
  /** The tab of the lead list. */
  current: { title: '我的线索', type: 1 },
  /** The lead types that the list's filter keeps ticked. */
  cluesTypeList: [1, 2] as (number | string)[],
  /** The user knows that cloud calls may be recorded. */
  audioAgree: false,
})

const mutations = {
  // The consent holds for one sign-in: `audioAgree` isn't among the index's lasting names, so a
  // new token sets it back to false.
  setAudioData(agreed: boolean) {
    state.audioAgree = agreed
  },
  // The company's rules and the user's own share this one place, and whichever was stored last
  // stands. A page that needs one set reads it first.
  setCluesOff(config: Partial<ClueConfig>) {
    state.cluesOff = config
  },
  // Replaces the whole community, so fields of the former pick can't linger; an empty object
  // clears it.
  setCommunity(community: Partial<CommunityRecord>) {
    state.community = community
  },
  setRelHelperInfo(info: object) {
    state.relHelperInfo = info
  },
  setCluesDetail(clue: Partial<ClueDetail>) {
    state.cluesDetail = clue
  },
  // Takes the lead's id rather than `true`; `false` ends the mark.
  setIsRelatedMe(clueId: number | false) {
    state.isRelatedMe = clueId
  },
  setCurrentListType(listType: number | '') {
    state.currentListType = listType
  },
  setStatConfig(config: typeof state.statConfig) {
    state.statConfig = config
  },
  // Title and type come as one object, so that a tab's title can't stand beside another tab's
  // type.
  changeModule(tab: typeof state.current) {
    state.current = tab
  },
  setClueType(types: (number | string)[]) {
    state.cluesTypeList = types
  },
}

/**
 * The bare call; `getDetail` wraps it to store the reply as well.
 */
const readClue = get<ClueDetail>('/manage/clue/index/detail').send('id', 'listType')
const readHelpers = get<object>('/manage/clue/index/getRelHelperInfo').send('type', 'searchVal')

// The company's rules for its leads, and the user's own notices (platform 2).
const readCompanyRules = get<ClueConfig>('/manage/clue/config/detail').send('id')
const readOwnRules = get<ClueConfig>('/manage/clue/pConfig/detail').send('id')
/**
 * One list serves both saves, so a rule added here is sent for the company and for the user alike,
 * `recycleDay` as `recycle_day`. Without `as const` the names would be plain strings to the
 * compiler, and it would no longer refuse a misspelt rule in a payload.
 */
const ruleNames = [
  'recycleDay',
  'grabLimit',
  'grabRemind',
  'addHelper',
  'assignRemind',
  'recycleRemind',
  'dailyRemind',
  'weekRemind',
] as const
/**
 * Neither save sends an `id`, since the list of names has none, and neither changes `cluesOff`.
 */
const saveCompanyRules = post('/manage/clue/config/addOrUpdate').send(...ruleNames)
const saveOwnRules = post('/manage/clue/pConfig/addOrUpdate').send(...ruleNames)

/**
 * Two action names, `getTagManageList` and `getCpTagList`, point to this one call, so a change
 * here reaches both.
 */
const listCpTags = get<CpTagGroup[]>('/manage/clue/cpTag/getList').send('type')

/**
 * Names are turned into fields in the order they stand. In `addOrUpdateClues` the members of
 * `field` come last and under their own names, so a member called `name` would replace the lead's
 * name. A rename with ">" is needed where snake_case gives something else: `followUserIds` [4, 9]
 * goes out as `follow_userids`=4,9 and not as `follow_user_ids`. In a saving call without a
 * payload type of its own, only names that end in "?" may be left out; the mark itself isn't sent.
 */
const actions = {
  getCluePageList: get<PageData<ClueRecord>>('/manage/clue/index/getPageList').send(
    'listType',
    'page',
    'size',
    'searchVal',
    'sortType',
    'timeType',
    'timeRange',
    'followUserIds>follow_userids',
    'followType',
    'creatorIds',
    'communityId',
    'activityId',
    'type',
    'status',
    'checkName',
    'regionIds',
    'userType',
    'cpTagIds',
    'resignUid',
    'subType',
    'sourceType',
    'sourceRelId',
    'followStage',
    'isMorecapital>is_repeat_add',
  ),
  getListStat: get<ClueListStat>('/manage/clue/index/getListStat').send('listType'),
  // Any reply replaces the lead, even one without data, which leaves an empty object: the lead
  // seen before can't pass for the one asked for. Only a dropped or aborted call keeps the former
  // lead. The code isn't looked at here, so the caller has to check it in the returned reply.
  async getDetail(payload: Payload<'id' | 'listType'> = {}) {
    const reply = await readClue(payload)
    if (reply) mutations.setCluesDetail(reply.data ?? {})
    return reply
  },
  getCommunicationList: get<PageData<ClueFollowUp>>('/manage/clue/followLog/getPageList').send(
    'clueId',
    'tagId',
    'page',
    'size',
  ),
  getTagList: get<{ tag_id: number; tag_name: string; total: number }[]>(
    '/manage/clue/followLog/getTagStat',
  ).send('clueId'),
  getLogList: get<PageData<ClueLogLine>>('/manage/clue/index/getOpLogPageList').send(
    'id>clue_id',
    'page',
    'size',
  ),
  // Stores by the same rule as `getDetail`: a reply without data empties the helper information,
  // and no reply leaves it alone.
  async getRelHelperInfo(payload: Payload<'type' | 'searchVal'> = {}) {
    const reply = await readHelpers(payload)
    if (reply) mutations.setRelHelperInfo(reply.data ?? {})
    return reply
  },

  /** Code 45049 tells that the lead exists already; `data` then names it. */
  addOrUpdateClues: entry<{ id: number }, CluePayload>('/manage/clue/index/addOrUpdate', '线索列表').send(
    'id',
    'type',
    'name',
    'wechat',
    'phone',
    'regionIds',
    'sourceId',
    'sourceRelId',
    'sourceRelName',
    'regionName',
    '...field',
  ),
  checkPhoneExist: get<{ is_exist: number }>('/manage/clue/index/checkPhoneExist').send('phone'),
  getBuildingList: get<PageData<CommunityRecord>>('/manage/clue/index/getBuildingPageList').send(
    'keyword',
    'provinceId',
    'cityId',
    'areaId',
    'page',
    'size',
  ),
  addBuilding: entry('/framework/building/index/addOrUpdate', '小区列表').send(
    'id?',
    'address',
    'name',
    'provinceId',
    'cityId',
    'areaId',
  ),

  addfollowLog: entry('/manage/clue/followLog/addOrUpdate', '跟进记录').send(
    'clueId',
    'content',
    'filePaths',
    'longitude',
    'latitude',
    'location',
    'tagId',
    'followStage?',
  ),
  setTop: post('/manage/clue/index/top').send('id', 'topType'),
  addMultiTag: post('/manage/clue/cpTag/clueRelMultiTag').send('clueId', 'ids'),
  /** A conversion answers with the new customer, or with the one who has this number already. */
  updateCluesStatus: post<{
    client_id?: number
    client_info?: { name: string; mobile: string; follow_name: string }
  }>('/manage/clue/index/updateStatus').send('id', 'statusType', 'tagId>invalid_tag_id', 'remark'),
  changeSystemTag: post('/manage/clue/index/changeSystemTag').send('clue_id', 'tag_id', 'tag_type'),
  addCluesHelper: post('/manage/clue/index/addHelper').send('id', 'userIds'),
  submitRemind: entry('/manage/basic/aptRemind/addOrUpdate', '预约提醒').send(
    'id',
    'type',
    'objId',
    'title',
    'phone?',
    'remindAt',
    'remark',
  ),
  getRecentAssignInfo: get<Record<'inner' | 'company' | 'department', Partial<Named>>>(
    '/manage/clue/index/getRecentAssign',
  ).send('provinceId', 'cityId', 'areaId'),
  clueAssign: entry('/manage/clue/index/assign', '线索的跟进人').send('id', 'assignType', 'objId'),
  /** Rings the user's phone and connects it. */
  getCallAPI: get('/framework/easemob/easemob/call', { timeout: 10000, acts: true }).send(
    'objId',
    'objType',
    'phone',
  ),

  // `platform` only picks the address and isn't sent. It may come as a number or as text, since
  // `Number` makes 2 of both 2 and "2"; when it is missing, the result is NaN and the company's
  // rules are read. The reply goes to `cluesOff` for either set, and one without data empties it.
  async getConfigurationDetail({ platform, ...payload }: Payload<'platform' | 'id'> = {}) {
    const reply = await (Number(platform) === 2 ? readOwnRules : readCompanyRules)(payload)
    if (reply) mutations.setCluesOff(reply.data ?? {})
    return reply
  },
  // Here `platform` has to be the number 2 for the user's own rules, as it is compared without
  // conversion; whatever else it holds saves the company's rules. `cluesOff` keeps its former
  // values until `getConfigurationDetail` runs again.
  postConfigurationDetail: ({ platform, ...rules }: ClueRulesPayload & { platform?: number }) =>
    (platform === 2 ? saveOwnRules : saveCompanyRules)(rules),
  getPoolLimit: get<PoolLimitRow[]>('/manage/clue/config/getPoolLimit').send(),
  setPoolLimit: post('/manage/clue/config/setPoolLimit').send('type', 'deptIds'),

  getTypePolicy: get<{ list?: TypePolicyRow[] }>('/manage/clue/typePolicy/getPageList').send(),
  editTypePolicy: post<unknown, TypePolicyPayload>('/manage/clue/typePolicy/addOrUpdate').send(
    'type',
    'userIds',
    'autoAssign',
    'autoUserIds',
  ),
  typePolicyDetail: get<TypePolicyRecord>('/manage/clue/typePolicy/detail').send('type'),

  getRegionPolicy: get<RegionPolicyNode[]>('/manage/clue/regionPolicy/getList').send(
    'listType',
    'regionPid',
    'keyword',
    'regionIds',
  ),
  setRegionPolicy: post('/manage/clue/regionPolicy/addOrUpdate').send('userIds', 'regionIds'),

  getClueTypeList: get<ClueTypeRecord[]>('/manage/clue/type/getList', { defaults: { listType: 1 } }).send(
    'listType',
  ),
  getSystemTagList: get<SystemTagRecord[]>('/manage/clue/systemTag/getList').send('type', 'pid', 'listType'),
  editSystemTagList: entry('/manage/clue/systemTag/addOrUpdate', '标签列表').send(
    'id?',
    'type',
    'name',
    'pid?',
  ),
  deleteSystemTagList: post('/manage/clue/systemTag/delete').send('id', 'type'),
  sortSystemTag: post('/manage/clue/systemTag/sort').send('type', 'ids'),

  getTagManageList: listCpTags,
  getCpTagList: listCpTags,
  postTagManage: entry('/manage/clue/cpTag/addOrUpdateGroup', '标签列表').send('id', 'name'),
  postTagManageDelete: post('/manage/clue/cpTag/deleteGroup').send('id'),
  postTagManageTwoAdd: entry('/manage/clue/cpTag/addOrUpdateTag', '标签列表').send('id', 'name', 'groupId'),
  postTagManageTwoDelete: post('/manage/clue/cpTag/deleteTag').send('id'),

  getPrivilegeMenu: get<('person' | 'team' | 'region')[]>('/manage/basic/stat/getPrivilegeMenu').send(
    'module_type',
  ),
  getClueBriefingList: get<DayCount[]>('/manage/clue/stat/overview').send('stat_type'),
  getClueTrendList: get<TrendDay[]>('/manage/clue/stat/clueTrend').send(
    'stat_type',
    'trend_types',
    'time_type',
    'time_range',
  ),
  getClueCommunityList: get<{ name: string; total: number }[]>('/manage/clue/stat/community').send(
    'stat_type',
    'cmt_type',
    'time_type',
    'time_range',
  ),
  getClueActiveCompanyList: get<{ active_num: number; not_active_num: number }>(
    '/manage/clue/stat/activeCompany',
  ).send('time_type', 'time_range'),
  getCompanyClueRankList: get<(Named & { num: number })[]>('/manage/clue/stat/companyClueRank').send(
    'ccr_wd',
    'ccr_type',
    'time_type',
    'time_range',
  ),
  getDealAnalyseBriefAPI: get<
    Record<
      'common' | 'accumulate',
      { clue_num: number; client_num: number; conversion_rate: number | string }
    >
  >('/manage/basic/stat/getDealAnalyseBrief').send('userIds', 'timeType', 'timeRange', 'statDate', 'deptIds'),
  getClueDealAnalyseAPI: get<{
    overview: DayCount[]
    clue_funnel: NamedCount[]
    follow_stage_funnel: NamedCount[]
  }>('/manage/basic/stat/getClueDealAnalyse').send(
    'userIds',
    'timeType',
    'timeRange',
    'statType',
    'statDate',
    'deptIds',
  ),
}

/**
 * A new action needs a name that no other module uses: otherwise `dispatch` runs both and answers
 * with a list, which its result type foresees only for names shared by the `my` and `sweepFloor`
 * modules.
 */
export default { state, mutations, actions }
