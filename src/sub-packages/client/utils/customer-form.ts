import type { SourceChoice } from '@/components/source-rows/source-choice'
import { useChecks } from '@/flows/checks'
import { showToast } from '@/platform/feedback'
import type { CustomerToSave } from '@/store/records/customers'
import { isMobile, isNull, isPlainName } from '@/utils/text'

export type CustomerForm = Pick<CustomerToSave, 'name' | 'mobile' | 'wechat' | 'remark'>
export const blankCustomer = (): CustomerForm => ({ name: '', mobile: '', wechat: '', remark: '' })

/** All customers that are entered by hand are of this type. */
export const CUSTOMER_TYPE = 1

interface CheckedForm {
  form: () => CustomerForm
  source: SourceChoice
  /** The line under a name that is missing or looks wrong. */
  nameMessage: string
  /** The source goes back as it was loaded, so nothing is asked of it. */
  keepsSource?: () => boolean
  /** Who came from a lead may have neither a number nor WeChat, and is then saved without. */
  needsContact?: () => boolean
}

/** What a customer must have before he is saved. */
export function useCustomerChecks({
  form,
  source,
  nameMessage,
  keepsSource = () => false,
  needsContact = () => true,
}: CheckedForm) {
  const checks = useChecks(
    {
      name: () => !isPlainName(form().name) && nameMessage,
      source: () => !keepsSource() && !source.first && '请选择来源!',
      secondSource: () => !keepsSource() && source.hasSecond && !source.second && '请选择二级来源!',
      mobile: () => form().mobile && !isMobile(form().mobile) && '手机号格式不正确!',
    },
    { toast: false },
  )

  function isValid(): boolean {
    const { name, mobile, wechat } = form()
    // A name with punctuation is only pointed out: firms have such names.
    if (!name) return checks.pass(['name'])
    if (mobile || !isNull(wechat) || !needsContact()) return checks.pass(['source', 'secondSource', 'mobile'])
    showToast('请输入微信或者手机号码', 3000)
    return false
  }

  return { ...checks, isValid }
}

/** The source as a save names it; `none` is the id of a second level that the source doesn't have. */
export const sourceFields = ({ first, second }: SourceChoice, none: '' | 0) => ({
  source_type_id: first?.id ?? 0,
  source_type_name: first?.name ?? '',
  source_id: second?.id ?? none,
  source_name: second?.name ?? '',
})
