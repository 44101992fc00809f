/** Fields that hold a code or a switch, by their names: neither ids or phone numbers nor what people have typed. */
const isCode =
  /^(is|can)_|^(terminal|terminal_b|terminal_c|terminal_in|first_login|staff_size|add_helper|open_helper|choice_msg|applicant_msg|approval_order|responsible_exist|specs)$|(^|_)(status|type|level|role|stage|sex|auto|assign|unusual|optional|remind|layers|usage)$/

const isNumber = /^-?\d{1,4}$/

/** Where there is nothing to count, it may come as null. */
const isCount = /(^|_)(count|num)$/

/**
 * Makes the fields of a reply what pages rely on, in place: codes that came as text become numbers, and what is null
 * is missing. Only the SKUs of a product are always a list, and counts always a number.
 */
export function withReadableValues<T extends object>(reply: T): T {
  const fields = reply as Record<string, unknown>
  for (const [name, value] of Object.entries(fields)) {
    if (value === null && name === 'sku_list') fields[name] = []
    else if (value === null && isCount.test(name)) fields[name] = 0
    else if (value === null && !Array.isArray(reply)) delete fields[name]
    else if (typeof value === 'object' && value) withReadableValues(value)
    else if (typeof value === 'string' && isCode.test(name) && isNumber.test(value))
      fields[name] = Number(value)
  }
  return reply
}
