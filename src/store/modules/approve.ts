/*
 * Keeps what the approval and expense forms share, and declares the server calls behind them.
 * Callers reach the actions by name through the store's `dispatch` and change the state through
 * `commit`. Two reads, for a template's detail and for a process, also put their data into the
 * state; the other actions only hand the reply back. Those declared with `entry` take the
 * dispatcher's entry as a second argument.
 */
import { reactive } from 'vue'
import { entry, get, post, type Payload } from '../call'
import type {
  ApprovalProcessNode,
  ApprovalProgress,
  ApprovalRun,
  ApprovalRunDetail,
  ApprovalTemplate,
  ApprovalTemplateGroup,
  ExpenseClaim,
  SavedExpenseClaim,
} from '../records/approvals'
import type { Named, PageData } from '../records/common'
import type { Contact } from './my'

/**
 * The store's index copies these values as JSON at the start and writes them back when a new token
 * comes. A field that began as `undefined` would be lost in that copy and keep the former user's
 * value.
 */
const state = reactive({
  /** Where the people picked next go: into a remark or into an approval opinion. */
  referType: '' as 'note' | 'opinion' | '',
  /** The applicants by whom the approval lists are filtered. */
  applicantList: [] as Contact[],
  /** The process that is being edited or submitted to. */
  processList: [] as ApprovalProcessNode[],
  templateDetail: {} as Partial<ApprovalTemplate>,
  expense_usage: '' as number | '',
  expense_name: '',
})

const mutations = {
  setReferType(place: 'note' | 'opinion') {
    state.referType = place
  },
  setApplicantList(applicants: Contact[]) {
    state.applicantList = applicants
  },
  clearReferType() {
    state.referType = ''
  },
  clearApplicantList() {
    state.applicantList = []
  },
  setProcessList(nodes: ApprovalProcessNode[]) {
    state.processList = nodes
  },
  setTemplateDetail(template: Partial<ApprovalTemplate>) {
    state.templateDetail = template
  },
  // Id and name change together, so that the name can't belong to another usage; an empty id means
  // that none is picked.
  changeExpenseUsage({ id, name }: { id: number | ''; name: string }) {
    state.expense_usage = id
    state.expense_name = name
  },
  // Clears only the expense usage; applicants, process and template stay. Mutation names are
  // global, so an `init` in another module would run with the same commit.
  init() {
    state.expense_usage = ''
    state.expense_name = ''
  },
}

const listRuns = get<PageData<ApprovalRun>>('/manage/approve/run/getList').send(
  'page',
  'size',
  'name',
  'approveStatus',
  'flowId',
  '...applicants',
  'days',
  'status',
  'readStatus',
  'type',
  'createAt',
)
/**
 * Callers give `userId` in place of `applicants`, whose numbered keys `getApproveList` builds.
 */
type RunQuery = Omit<NonNullable<Parameters<typeof listRuns>[0]>, 'applicants'> & { userId?: number[] | '' }

const readTemplate = get<ApprovalTemplate>('/manage/approve/template/detail').send('id')
const listProcess = get<ApprovalProcessNode[]>('/manage/approve/process/getList').send('flowId')

/** Nothing for an empty text or list, so that it isn't sent. */
const filled = (value: unknown) => ((value as string | unknown[] | undefined)?.length ? value : undefined)

/**
 * With an id, `addOrUpdateTemplate` and `reimburseAddOrUpdate` count as edits and go out without
 * the entry.
 */
const actions = {
  // Applicants go out as numbered fields: `userId` [7, 9] becomes `user_id[0]`=7 and
  // `user_id[1]`=9, whereas a plain list would be joined to "7,9". An empty text, an empty list or
  // no `userId` adds no such field.
  getApproveList: ({ userId, ...query }: RunQuery = {}) =>
    listRuns({
      ...query,
      // The runs that the user submitted (2) aren't told apart by it.
      approveStatus: query.type === 2 ? undefined : query.approveStatus,
      applicants: Object.fromEntries([...(userId ?? [])].map((id, place) => [`user_id[${place}]`, id])),
    }),
  getApproveDetail: get<ApprovalRunDetail>('/manage/approve/run/detail').send('id'),
  updateStatus: entry('/manage/approve/run/updateStatus', '审批记录').sendAs(
    ({
      id,
      status,
      content,
      filePath,
      toUserDate,
    }: Payload<'id' | 'status' | 'content' | 'filePath' | 'toUserDate'> = {}) => ({
      id,
      update_status: status,
      content: filled(content),
      file_path: filled(filePath),
      to_user_data: filled(toUserDate),
    }),
  ),
  urgeApprove: post('/manage/approve/run/updateReminder').send('id'),
  updateStatusMulti: entry('/manage/approve/run/updateStatusMulti', '审批列表').sendAs(
    ({ ids }: Payload<'ids'> = {}) => ({ ids, update_status: 1 }),
  ),
  addRemark: entry('/manage/approve/run/addRemark', '审批记录').sendAs(
    ({ id, msg, toUserDate }: Payload<'id' | 'msg' | 'toUserDate'>) => ({
      id,
      msg,
      to_user_data: filled(toUserDate),
    }),
  ),

  getTemplateList: get<ApprovalTemplateGroup[]>('/manage/approve/template/getList').send(),
  // Stores the template only on code 0, so a refused, dropped or aborted call leaves the former
  // one in place. The reply comes back in either case, for the caller to judge.
  async getTemplateDetail(payload: Payload<'id'> = {}) {
    const reply = await readTemplate(payload)
    if (reply?.code === 0) mutations.setTemplateDetail(reply.data)
    return reply
  },
  updateTemplateStatus: post('/manage/approve/template/updateStatus').send('id', 'status'),
  // Follows the rule of `getTemplateDetail`: after a failed read `processList` still holds the
  // process from before.
  async getProcessList(payload: Payload<'flowId'> = {}) {
    const reply = await listProcess(payload)
    if (reply?.code === 0) mutations.setProcessList(reply.data)
    return reply
  },
  submitApproval: entry('/manage/approve/run/add', '我提交的审批').send(
    'flowId',
    'approveId',
    'number',
    'data>to_user_data',
  ),
  getLogListApproval: get<ApprovalRun[]>('/manage/approve/run/getLogList').send('type', 'approveId'),
  getHomeInfo: get<ApprovalProgress>('/manage/approve/stat/getHomeInfo').send(),
  addOrUpdateProcess: post('/manage/approve/process/addOrUpdate').send('arr>data', 'flowId'),
  addOrUpdateTemplate: entry('/manage/approve/template/addOrUpdate', '审批模板').send(
    'id',
    'type',
    'name',
    'desc',
    'iconPath',
    'unusual',
    'auto',
  ),

  reimburseAddOrUpdate: entry<SavedExpenseClaim>('/manage/customer/reimburse/addOrUpdate', '报销记录', {
    books: true,
  }).send('id', 'occurAt', 'imagePaths', 'expenseUsage', 'price', 'remark', 'clientId'),
  getExpenseUsageList: get<Named[]>('/manage/customer/reimburse/getExpenseUsageList').send(),
  getReimburseDetail: get<ExpenseClaim>('/manage/customer/reimburse/detail').send('id'),
}

export default { state, mutations, actions }
