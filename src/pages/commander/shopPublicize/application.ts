import { reactive, watch } from 'vue'
import { isTel } from '@/core/checks'
import { kept } from '@/core/storage'
import { getStrlengthB } from '@/core/text'
import type { PromoterApplication } from '@/services/commander/shopPromoters'

/** What a promoter is at the shop, by its code. The platform's own staff looks after many shops. */
export const positions = ['店员', '店长', '门店老板', '禾木集员工', '其它']
export const platformStaff = 3

/** The SMS code that goes with the application below. It is a secret, and stays out of the storage. */
let typedCode = ''
export function forgetApplication() {
  typedCode = ''
  kept.promoterApplication.remove()
}

/** What the user has typed. It is there again when he comes back from the scanner, but not for another user. */
export function useApplication(userId: number) {
  const held = kept.promoterApplication.read()
  if (held?.userId !== userId) forgetApplication()
  const empty: PromoterApplication = { userId, companyId: 0, companyName: '', name: '', phone: '', position: -1 }
  const form = reactive({ ...empty, ...kept.promoterApplication.read(), validCode: typedCode })
  watch(form, ({ validCode, ...rest }) => {
    typedCode = validCode
    kept.promoterApplication.write(rest)
  })
  return form
}

const phoneFault = (phone: string) => {
  if (!phone.trim()) return '请输入手机号码！'
  if (phone.length > 11) return '手机号码不能超过11位！'
  if (!isTel(phone)) return '手机号码不正确！'
}
const shopFault = ({ companyId }: PromoterApplication) => (companyId ? undefined : '请先扫门店二维码进行绑定！')

/** Why no code can be sent yet. */
export const codeFault = (application: PromoterApplication) => shopFault(application) ?? phoneFault(application.phone)

/** What has to be mended first, by its field. */
export function applicationFault(application: PromoterApplication & { validCode: string }) {
  const { name, phone, validCode, position } = application
  const isLong = getStrlengthB(name) > 50
  const faults = {
    companyId: shopFault(application),
    name: !name.trim() ? '请输入真实姓名！' : isLong ? '真实姓名不能超过50个字符长度！' : undefined,
    phone: phoneFault(phone),
    validCode: validCode.trim() ? undefined : '请输入手机验证码！',
    position: position < 0 ? '请选择职位！' : undefined,
  }
  const first = Object.entries(faults).find(([, fault]) => fault)
  return first && ({ [first[0]]: first[1] } as Partial<Record<keyof typeof faults, string>>)
}
