/** A message of the server; `type` is its kind, 1 to 11, `status` 1 read and 2 unread, `msg_level` 2 urgent. */
export interface NewsItem {
  id: number
  type: number
  status: number
  msg_level: number
  title: string
  subtitle: string
  /** A list of texts for the types 2 and 3. */
  content: string | string[]
  time: string
  created_str: string
  created_at: string
  scene_id: number
  /** The page to which the message leads. */
  page: string
  /** How many of its kind are unread; only in the list of kinds. */
  num?: number
}

/** An appointment: `type` is 1 for a lead, 2 for a customer, 3 for a contract, `obj_id` the record. */
export interface Reminder {
  id: number
  type: number
  obj_id: number
  title: string
  remind_at: string
  remark: string
}
