import { usePop } from '@/components/pops/pop'
import { goTo } from '@/core/navigation'
import type { LotteryCodeEntry } from '@/services/lottery/lottery'

const pages = { 1: '/scanerpage', 2: '/lotteryList' }
const opener = {
  closeLotteryPrdTypePop: (tag: 0 | 1 | 2, entry: LotteryCodeEntry) => tag && goTo(pages[tag], { ...entry }),
}

/** Asks for the code of a lottery and leads to what it opens, or to the scanner. */
export function useLotteryCode() {
  const { Pop: CodePop, ready } = usePop(() => import('./LotteryPrdTypePop.vue'))
  return {
    CodePop,
    askForCode: async (typeId: number, name: string) => (await ready())?.showComponentPop(opener, 1, typeId, name),
    askForMeetingCode: async (meetingId: number) => (await ready())?.showMeetComponentPop(opener, 1, meetingId),
  }
}
