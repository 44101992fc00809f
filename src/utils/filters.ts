import { metresOfRadius } from './attendance-codes'

export { formatDate as date, timeStamp } from './dates'
export { filterMoney, filterMoneys } from './money'

type Code = number | string | null | undefined

/** A filter that shows a code as its text, and an unknown code as the other text. */
const codeText =
  (texts: Record<number, string>, other = '') =>
  (code: Code): string =>
    texts[code as number] ?? other

export const sex = codeText({ 0: '未知', 1: '男', 2: '女' })

const tagTypes = {
  1: '线索来源',
  2: '转无效类型',
  3: '跟进标签',
  4: '房屋类型',
  5: '装修风格',
  6: '跟进阶段',
  7: '装修情况',
}
export const tagType = codeText(tagTypes, '线索来源')
/** The tag types as the forms that add a tag word them. */
export const tagTypeAdd = codeText({ ...tagTypes, 1: '二级来源', 2: '无效类型' }, '二级来源')

export const cluesType = codeText({ 1: '我的线索', 2: '团队线索', 3: '公海', 5: '与我相关' })
export const staffSize = codeText({
  1: '0~20人',
  2: '21~50人',
  3: '51~100人',
  4: '101~1000人',
  5: '1001以上',
})
export const authCompanyType = codeText({ 1: '品牌商', 2: '经销商', 3: '供应商', 4: '客户' })
/** How far from the workplace one may clock in. */
export const distanceVal = (code: Code): string => {
  const metres = metresOfRadius[code as number]
  return metres ? `${metres}米` : ''
}

export const prefix = (value: Code, text: string): string => `${text}${value ?? ''}`

export const codePhone = (phone: Code): string =>
  phone ? `${String(phone).slice(0, 3)}****${String(phone).slice(-4)}` : ''

/** Groups the digits of a mobile number; any other number is shown as it is. */
export const formatPhone = (phone: Code): string =>
  String(phone ?? '').replace(/^(\d{3})(\d{4})(\d{4})$/, '$1-$2-$3')

export const showSectionName = (names?: readonly string[] | null): string =>
  (names ?? []).map(name => `${name};`).join('')

export const showDepartmentName = (departments?: readonly { name: string }[] | null): string =>
  showSectionName(departments?.map(({ name }) => name))
