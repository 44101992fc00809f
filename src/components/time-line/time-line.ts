/** What was done with a record; only what an entry has is shown. */
export interface TimelineEntry {
  id?: number | string
  createTime?: string
  creator?: string | null
  /** 2 is a call, whose files are recordings. */
  type?: number
  desc?: string | readonly string[] | null
  tag_name?: string | null
  content?: string | null
  file_urls?: readonly string[] | null
  location?: string | null
  longitude?: number | string | null
  latitude?: number | string | null
}

export interface TimelineDay {
  /** Two digits, like the month. */
  createdDay: string
  createdMonth: string
  list: readonly TimelineEntry[]
}

/** Whether a text is folded until the user wants all of it. */
export const isLong = ({ content }: TimelineEntry): boolean => (content?.length ?? 0) >= 42
