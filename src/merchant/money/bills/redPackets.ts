import { yuan } from '@/core/money'
import { FundFeeType } from '@/services/terms'
import type { MerchantRedPacketRecord } from '@/services/merchant/redPackets'

/** 0: all of a payment. 1: those that the platform has taken back later. */
export type View = 0 | 1

export const titles = {
  0: { title: '用户获得的红包（商户承担）', total: '已开奖的红包结算' },
  1: { title: '用户获得的红包补扣明细', total: '本次补扣的红包总计' },
}

const isPending = ({ status }: MerchantRedPacketRecord) => status === 1
const isDrawn = ({ status }: MerchantRedPacketRecord) => status >= 2 && status <= 6

export function groupsOf(view: View, packets: readonly MerchantRedPacketRecord[]) {
  if (view === 1) return [{ name: '', packets }]
  const groups = [
    { name: '已开奖的红包明细', packets: packets.filter(isDrawn) },
    // What it is called is said of those alone that are sure to be deducted.
    {
      name: '待开奖的红包明细（后续补扣）',
      packets: packets
        .filter(isPending)
        .map(packet => ({ ...packet, typeName: packet.feeType === FundFeeType.deduction ? packet.typeName : '' })),
    },
  ]
  return groups.filter(({ packets }) => packets.length)
}

/** What stands at the right of a red packet, and whether a tap explains it. */
export function amountOf(view: View, packet: MerchantRedPacketRecord) {
  const { status, statusName, amount, feeType, deduction } = packet
  const isOpen = view === 0 && isPending(packet)
  if (feeType === FundFeeType.deduction && (isOpen ? amount > 0 : deduction))
    return { text: `${statusName} ${yuan(amount)}`, isExplained: true }
  if (isOpen) return { text: statusName, isExplained: false }
  return { text: view === 0 && status !== 2 ? `${statusName} ${yuan(amount)}` : yuan(amount), isExplained: false }
}
