interface Tag {
  name: string
}

/** What a card shows of a customer. */
export interface Customer {
  id: number
  name: string
  wechat?: string | null
  mobile?: string | null
  /** The lead that the customer came from. */
  clue_name?: string | null
  dynamic_list?: { type_name?: string; content?: string | null }[] | null
  typeName?: string | null
  tag_list?: Tag[] | null
  condition_tag_list?: Tag[] | null
  updated?: string
}
