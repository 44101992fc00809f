import { reactive } from 'vue'
import { useChecks } from '@/flows/checks'
import { usePictures, VOUCHER_FOLDER } from '@/flows/pictures'
import { showToast } from '@/platform/feedback'
import { carrierPhoneFault } from './carrier-phone'

/** The carrier, waybill and vouchers of a shipment. */
export function useLogisticsForm() {
  const model = reactive({ name: '', number: '', phone: '', remark: '' })
  const vouchers = usePictures(VOUCHER_FOLDER)

  // These only stand under their rows: a long number and an empty phone are saved all the same.
  const hints = useChecks(
    {
      name: () => (model.name ? model.name.length > 10 && '不超过10个字' : '请输入物流公司名称'),
      number: () => (model.number ? model.number.length > 20 && '不能超过20个字' : '请输入物流单号'),
      phone: () => !model.phone && '请正确输入物流电话',
    },
    { toast: false },
  )

  function firstFault(): string | undefined {
    if (!model.name) return '请输入物流公司'
    if (!model.number) return '请输入物流单号'
    return carrierPhoneFault(model.phone) ?? (vouchers.list.length ? undefined : '请上传凭证')
  }

  /** Whether the form can be saved; if not, the user is told why. */
  function pass(): boolean {
    hints.pass(['name', 'number'])
    model.phone = model.phone.replace(/\s/g, '')
    const fault = firstFault()
    if (fault) showToast(fault)
    return !fault
  }

  return { model, vouchers, hints, pass }
}
