import { refuse } from '../frame/api'
import type { Database, Row, Table } from '../frame/database'
import { stamp } from '../frame/time'
import { MessageType, notify } from './messages'
import { companies, type Company } from './organisation'

/** What the applying company is to the other. */
export const LinkType = { brand: 1, dealer: 2, supplier: 3, customer: 4 } as const

export const LinkAudit = { waiting: 1, passed: 2, refused: 3 } as const

/** An application of one company to another, and the link that it becomes when it is passed. */
export interface Link extends Row {
  /** The company applied to, which grants the link. */
  company_id: number
  authorize_company_id: number
  /** A `LinkType`. */
  type: number
  /** A `LinkAudit`. */
  audit_status: number
  in_force: boolean
  user_id: number
  approver_user_id: number
  reason: string
  created_at: string
  updated_at: string
  authorize_time: string
}

export const links = (db: Database): Table<Link> => db.table('link')

/** The links that were passed between these companies, or between one and any other. */
export const linksOf = (db: Database, ...company_ids: number[]): Link[] =>
  links(db).list({ audit_status: LinkAudit.passed }, link =>
    company_ids.every(id => id === link.company_id || id === link.authorize_company_id),
  )

export const dissolve = ({ db, now }: { db: Database; now: Date }, { id }: Link): void =>
  links(db).update(id, { in_force: false, updated_at: stamp(now) })

const requestsPage = '/sub-packages/my/pages/company/my-examine-apply'
export const requestPage = (id: number) => `${requestsPage}-detail?id=${id}&action=2`

/** Tells a company's owner what became of an application. */
export function tellOwner(
  db: Database,
  now: Date,
  company_id: number,
  title: string,
  content: string,
  page: string,
) {
  const { user_id } = companies(db).get(company_id)!
  notify(db, now, {
    company_id,
    user_id,
    type: MessageType.company,
    title,
    content,
    page,
  })
}

export function tellOfApplication(db: Database, now: Date, applicant: Company, to: number): void {
  const content = `“${applicant.name}”向您申请企业授权。`
  tellOwner(db, now, to, '收到新的授权申请', content, `${requestsPage}?type=1`)
}

export function apply(
  db: Database,
  now: Date,
  from: { company: Company; user_id: number },
  to: number,
  type: number,
): Link {
  const company = companies(db).get(to)
  if (!company || company.closed) throw refuse('企业不存在，请核对邀请码')
  if (to === from.company.id) throw refuse('不能向自己的企业申请授权')
  const pair = { company_id: to, authorize_company_id: from.company.id, type }
  if (links(db).find({ ...pair, audit_status: LinkAudit.waiting }))
    throw refuse('已提交过申请，请等待对方审批')
  if (links(db).find({ ...pair, in_force: true })) throw refuse('对方已授权给您，无需重复申请')
  tellOfApplication(db, now, from.company, to)
  return links(db).insert({
    ...pair,
    audit_status: LinkAudit.waiting,
    in_force: false,
    user_id: from.user_id,
    approver_user_id: 0,
    reason: '',
    created_at: stamp(now),
    updated_at: stamp(now),
    authorize_time: '',
  })
}
