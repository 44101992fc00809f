import { fromCents } from '../../src/utils/money'
import { refuse, type Api, type Call } from '../frame/api'
import type { Row, Table } from '../frame/database'
import { spreadsheet } from '../frame/download'
import { latestFirst, sorted } from '../frame/pages'
import * as read from '../frame/read'
import { ledgerOf } from '../model/balances'
import { clues, clueStatusNames } from '../model/clues'
import { communities } from '../model/communities'
import { contracts, contractStatusNames, contractTypeNames, isConcluded } from '../model/contracts'
import { peopleInScope } from '../model/customer-access'
import { customers } from '../model/customers'
import { during, replyNumber, totalsBy } from '../model/entries'
import { clueHolder, withUnheldClues } from '../model/measures'
import { checkDepartments, departments, members, named, namesOf } from '../model/organisation'
import { percent } from '../model/percent'
import { chosenPeriod, daysOf, monthPeriod, within } from '../model/periods'
import { regionText } from '../model/region-choice'
import { narrowed, peopleInView, viewField, visiblePeople } from '../model/scopes'
import { systemTags } from '../model/system-tags'
import { openIndicators } from '../model/target-indicators'
import { targetsInMonth } from '../model/targets'
import { indicatorFields, namedOrAll } from './targets/fields'

// The reports of customers, contracts, leads and targets. They hold the records that the statistics count.

const customerFields = { data_type: viewField, department_id: read.ids(), time: read.period() }
const clueFields = { dept_ids: read.ids(), time_range: read.period() }
const targetFields = {
  ...indicatorFields,
  department_id: read.ids(),
  time: read.period(),
  /** 1 for all open indicators, from 2 on one of them by its place. */
  export_type: read.whole(1, 4).or(1),
}

function inDepartments(call: Call, people: ReadonlySet<number>, dept_ids: number[]): Set<number> {
  checkDepartments(call, dept_ids)
  return narrowed(call, people, { dept_ids })
}

/** Looks names up by id, each once: a lead that was handed over names rows of another company. */
function namesIn<T extends Row & { name: string }>(rows: Table<T>): (id: number) => string {
  const known = new Map<number, string>()
  return id => known.get(id) ?? known.set(id, rows.get(id)?.name ?? '').get(id)!
}

function customerReport(input: read.Input<typeof customerFields>, call: Call) {
  const { db, company } = call
  const people = inDepartments(call, peopleInView(call, 'customer', input.data_type), input.department_id)
  const found = customers(db).list(
    { company_id: company.id },
    ({ follow_id, created_at }) => people.has(follow_id) && within(created_at, input.time),
  )
  const ledger = ledgerOf(db, company.id)
  const [nameOf, tagName, communityName] = [
    namesOf(db, company.id),
    namesIn(systemTags(db)),
    namesIn(communities(db)),
  ]
  return spreadsheet('客户报表', latestFirst(found), {
    客户名称: row => row.name,
    手机号: row => row.mobile,
    微信: row => row.wechat,
    小区: row => communityName(row.community_id),
    地址: row => row.address,
    来源: row => tagName(row.source_type_id),
    建档方式: row => (row.clue_id ? '线索转化' : '自建'),
    跟进人: row => nameOf(row.follow_id),
    协作人: row => row.cooperation_user_ids.map(nameOf).join('、'),
    '合同金额（元）': row => fromCents(ledger.ofCustomer(row.id).money),
    '已回款（元）': row => fromCents(ledger.ofCustomer(row.id).collected),
    '应收款（元）': row => fromCents(ledger.ofCustomer(row.id).owed),
    '减免（元）': row => fromCents(ledger.ofCustomer(row.id).waived),
    备注: row => row.remark,
    创建时间: row => row.created_at,
  })
}

function contractReport(input: read.Input<typeof customerFields>, call: Call) {
  const { db, company } = call
  const people = inDepartments(
    call,
    peopleInScope(call, 'contract_data', input.data_type),
    input.department_id,
  )
  const found = contracts(db).list(
    { company_id: company.id },
    contract => isConcluded(contract) && people.has(contract.sign_id) && within(contract.sign_at, input.time),
  )
  const ledger = ledgerOf(db, company.id)
  const [nameOf, customerName] = [namesOf(db, company.id), namesIn(customers(db))]
  return spreadsheet(
    '合同报表',
    sorted(found, ({ sign_at }) => sign_at),
    {
      合同编号: row => row.number,
      合同标题: row => row.title,
      客户名称: row => customerName(row.customer_id),
      合同类型: row => contractTypeNames[row.type],
      状态: row => contractStatusNames[row.status],
      签约人: row => nameOf(row.sign_id),
      签约时间: row => row.sign_at,
      '合同金额（元）': row => fromCents(row.money),
      '已回款（元）': row => fromCents(ledger.ofContract(row).collected),
      '减免（元）': row => fromCents(ledger.ofContract(row).waived),
      '应收款（元）': row => fromCents(ledger.ofContract(row).owed),
      '退款（元）': row => fromCents(row.refund_money),
      备注: row => row.remark,
    },
  )
}

function clueReport({ dept_ids, time_range }: read.Input<typeof clueFields>, call: Call) {
  const { db, company } = call
  const people = inDepartments(call, withUnheldClues(call, visiblePeople(call, 'clue')), dept_ids)
  const found = clues(db).list(
    { company_id: company.id },
    clue => people.has(clueHolder(clue, company.id)) && within(clue.created_at, time_range),
  )
  const [nameOf, tagName, communityName] = [
    namesOf(db, company.id),
    namesIn(systemTags(db)),
    namesIn(communities(db)),
  ]
  return spreadsheet('线索报表', latestFirst(found), {
    姓名: row => row.name,
    手机号: row => row.phone,
    微信: row => row.wechat,
    地区: row => regionText(row, ''),
    小区: row => communityName(row.community_id),
    地址: row => row.address,
    来源: row => tagName(row.source_id),
    状态: row => clueStatusNames[row.status],
    跟进人: row => nameOf(row.follower_id),
    已完成阶段: row => row.stages.map(({ tag_id }) => tagName(tag_id)).join('、'),
    最近跟进: row => row.last_follow_msg,
    最近跟进时间: row => row.followed_at,
    无效原因: row => tagName(row.invalid_tag_id),
    创建时间: row => row.created_at,
  })
}

/** A row for each month, person and indicator. Targets are set for whole months, so whole months are counted. */
function targetReport(input: read.Input<typeof targetFields>, call: Call) {
  const { db, company, now } = call
  const people = inDepartments(call, visiblePeople(call, 'target_manage'), input.department_id)
  const chosen = namedOrAll(openIndicators(db, company.id), input)
    .filter((_, place) => input.export_type === 1 || input.export_type === place + 2)
    .map(indicator => ({ indicator, all: indicator.achievements() }))
  if (!chosen.length) throw refuse('该指标已关闭或不存在，请重新进入页面')
  const staff = members(db).list({ company_id: company.id }, ({ user_id }) => people.has(user_id))
  const period = chosenPeriod(undefined, input.time, now)

  const rows = [...new Set(daysOf(period).map(date => date.slice(0, 7)))].flatMap(month => {
    const counted = monthPeriod(month)
    const set = new Map(targetsInMonth(db, company.id, month).map(({ user_id, values }) => [user_id, values]))
    return chosen.flatMap(({ indicator, all }) => {
      const totals = totalsBy(during(all, counted), ({ user_id }) => user_id)
      return staff
        .filter(({ user_id, status }) => status === 1 || totals.has(user_id) || set.has(user_id))
        .map(member => ({
          month,
          counted,
          indicator,
          member,
          total: totals.get(member.user_id) ?? 0,
          target: set.get(member.user_id)?.[indicator.key] ?? 0,
        }))
    })
  })
  const allDepartments = departments(db).list({ company_id: company.id })
  return spreadsheet('目标管理报表', rows, {
    月份: row => row.month,
    统计时段: row => row.counted.join(' 至 '),
    姓名: row => row.member.name,
    部门: row =>
      named(allDepartments, row.member.department_ids)
        .map(({ name }) => name)
        .join('、'),
    指标: row => row.indicator.head.obj_name,
    单位: row => row.indicator.head.unit,
    月度目标: row => replyNumber(row.target, row.indicator),
    完成: row => replyNumber(row.total, row.indicator),
    完成率: row => (row.target ? `${percent(Math.max(row.total, 0), row.target)}%` : ''),
  })
}

export default (api: Api): void => {
  api.download('/manage/customer/mall/getExportList', 'customer_data', customerFields, customerReport)
  api.download('/manage/contract/mall/getExportList', 'contract_data', customerFields, contractReport)
  api.download('/manage/clue/export/list', 'clue_data', clueFields, clueReport)
  api.download('/manage/target/stat/getExportList', 'target_manage_data', targetFields, targetReport)
}
