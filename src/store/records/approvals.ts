import type { Money, Named } from './common'

/** A run of a template: `status` is 1 waiting, 2 in progress, 3 passed, 4 refused, 5 revoked. */
export interface ApprovalRun {
  id: number
  title: string
  status: number
  status_name: string
  created_at: string
  /** What the card shows of the record behind the run. */
  arr_list?: { name: string; value?: { value: string }[] }[]
}

/** A field of the record behind a run: `type` is 1 text, 2 pictures, 3 files. */
export interface ApprovalField {
  name: string
  type: number
  /** Texts and addresses; a picture may stand in `src`, or be the entry itself. */
  value?: ({ value?: string; src?: string } | string)[]
}

export interface ApprovalRunDetail {
  info: {
    /** 1 for a contract, 2 for a collection, 3 for an expense claim. */
    type: number
    title: string
    status: number
    status_name: string
    /** The applicant. */
    user_name: string
    /** The record behind the run. */
    approve_id: number
    arr_list?: ApprovalField[]
    // Only of an expense claim.
    customer_name?: string
    approval_status?: number
  }
  levelList?: ApprovalProgressNode[]
  msgList?: ApprovalRemark[]
}

/** What a person of a run's course did; `status` 0 is nothing yet. */
export interface ApprovalSigner {
  user_name: string
  user_head_path: string
  status: number
  updated_at: string
  /** The opinion, and the addresses of what is attached to it. */
  content: string
  file_path?: { name?: string; value: string }[]
}

/** A step of a run's course: `type` is 1 start, 2 approver, 3 copy, 4 end; an approver's `status` 4 is refused. */
export interface ApprovalProgressNode {
  type: number
  status: number
  status_name: string
  sign_list?: ApprovalSigner[]
}

export interface ApprovalRemark {
  user_head_path: string
  user_name: string
  created_at: string
  msg: string
  /** Whom the remark mentions. */
  to_user_name: string
}

/** A template; its id is the `flow_id` of its process and its runs. */
export interface ApprovalTemplate extends Named {
  /** 1 for contracts, 2 for collections, 3 for expense claims. */
  type: number
  desc: string
  icon_path: string
  /** 1 enabled, 2 disabled. */
  status: number
  status_name: string
  /** What a node without an approver does: 0 passes, else the id of the person who decides. */
  unusual: number
  /** An approver who meets the record again is asked: 1 only the first time, 2 unless he has just decided, 3 always. */
  auto: number
  /** The application form, row by row. */
  arr_list?: TemplateField[][]
}

/** A field of an application form: `type` is 1 a line, 2 pictures, 3 files, 4 a switch (1 for on), 5 a longer text. */
export interface TemplateField {
  field: string
  type: number
  value?: { value: string | number }[]
}

/** A node of a template's process. One that the editor adds has no id before it is saved, and some settings empty. */
export interface ApprovalProcessNode {
  id?: number
  flow_id: number | ''
  name: string
  /** 1 start, 2 approver, 3 copy, 4 end. */
  type: number
  /** The approvers, those to choose among (0, or a list that begins with "0", for anyone), or who gets a copy. */
  user_ids?: (number | string)[] | 0
  /** Names and pictures by staff id. */
  user_name?: Record<string, string>
  user_picture_url?: Record<string, string>

  // Of an approver.
  /** 1 the named, 2 a head of department, 3 all heads up to a level, one after the other, 4 whom the applicant chooses. */
  process_type?: number | ''
  department_ids?: (number | string)[] | 0
  department_name?: string[]
  /** The level of the head: 1 is the applicant's own department, 10 the highest. */
  department_layers?: number
  /** 2 skips the node when there is no such head. */
  responsible_exist?: number
  /** Several approvers: 1 one of them is enough, 2 all must agree, 3 one after the other. */
  approval_type?: number
  /** The heads decide 1 from below, 2 from above. */
  approval_order?: number
  /** The applicant chooses 1 one, 2 several. */
  optional?: number

  // Of a copy.
  /** The levels whose heads get one too. */
  msg_layers?: number[] | 0 | ''
  /** 1 lets the applicant add others. */
  choice_msg?: number | ''
  /** 2 sends one to the applicant. */
  applicant_msg?: number | ''
}

/** What the workbench shows of the approvals that wait for the user. */
export interface ApprovalProgress {
  num: number
  list?: { type_name: string; title: string; status_name: string; user_name: string; created_at: string }[]
}

/** The templates under one heading. */
export interface ApprovalTemplateGroup {
  name: string
  list: Named[]
}

/** A saved expense claim, with the template through which it is to be submitted. */
export interface SavedExpenseClaim {
  flow_id: number
  obj_id: number
  number: string
}

/** An expense claim. */
export interface ExpenseClaim {
  occur_at: string
  customer_id: number
  customer_name: string
  price: Money
  expense_usage: number
  expense_usage_name: string
  remark: string
  image_paths: string[]
  image_urls: string[]
}
