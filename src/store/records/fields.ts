/** A field of a form that the server lays out. */
export interface FormField {
  /** The name under which its value is saved. */
  key: string
  name: string
  /** 1 and 2 a line of text, 3 pictures, 4 a longer text, from 5 on a choice. */
  field_type: number
  /** Which tags a choice offers, 0 for none. */
  select_type?: number
  /** The most characters of a line. */
  size?: number
  value?: string | number | string[] | { code: number | string; value: string } | null
  /** The label of a choice, or the addresses of pictures. */
  ext_val?: string | string[] | null
}

export interface FieldGroup {
  name: string
  group_fields: FormField[]
}
