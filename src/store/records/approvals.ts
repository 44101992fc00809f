import type { Named } from './common'

/** A run of a template: `status` is 1 waiting, 2 in progress, 3 passed, 4 refused, 5 revoked. */
export interface ApprovalRun {
  id: number
  title: string
  status: number
  status_name: string
  created_at: string
  /** What the card shows of the record behind the run. */
  arr_list: { name: string; value: { value: string }[] }[]
}

/** What a person of a run's course did; `status` 0 is nothing yet. */
export interface ApprovalSigner {
  user_name: string
  user_head_path: string
  status: number
  updated_at: string
  /** The opinion, and the addresses of what is attached to it. */
  content: string
  file_path: { value: string }[]
}

/** A step of a run's course: `type` is 1 start, 2 approver, 3 copy, 4 end; an approver's `status` 4 is refused. */
export interface ApprovalProgressNode {
  type: number
  status: number
  status_name: string
  sign_list: ApprovalSigner[]
}

export interface ApprovalRemark {
  user_head_path: string
  user_name: string
  created_at: string
  msg: string
  /** Whom the remark mentions. */
  to_user_name: string
}

export interface ApprovalTemplate extends Named {
  /** 1 for contracts, 2 for collections, 3 for expense claims. */
  type: number
  desc: string
  icon_path: string
  /** 1 enabled, 2 disabled. */
  status: number
  /** What a node without an approver does: 0 passes, else the id of the person who decides. */
  unusual: number
  /** An approver who meets the record again is asked: 1 only the first time, 2 unless he has just decided, 3 always. */
  auto: number
}

/** A node of a template's process: `type` is 1 start, 2 approver, 3 copy, 4 end. */
export interface ApprovalProcessNode {
  id: number
  type: number
  name: string
}

/** What the workbench shows of the approvals that wait for the user. */
export interface ApprovalProgress {
  num: number
  list: { type_name: string; title: string; status_name: string; user_name: string; created_at: string }[]
}

/** An expense claim. */
export interface ExpenseClaim {
  occur_at: string
  customer_id: number
  customer_name: string
  price: string
  expense_usage: number
  expense_usage_name: string
  remark: string
  image_paths: string[]
  image_urls: string[]
}
