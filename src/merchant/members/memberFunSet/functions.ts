import { getNumListByStr } from '@/core/values'
import type { MemberSettings } from '@/services/merchant/memberProgramme'

export type MemberFunctions = ReturnType<typeof memberFunctionsOf>
/** Whether a shop has members, and the places where that counts, in the order in which they were ticked. */
export const memberFunctionsOf = ({ memberSwitch, memberTakeOut, memberQrCode }: MemberSettings) => ({
  isOn: memberSwitch === 1,
  places: memberSwitch === 1 ? getNumListByStr(memberTakeOut, ',') : [],
  memberQrCode,
})
