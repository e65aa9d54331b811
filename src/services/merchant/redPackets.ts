import { broughtData, restCall } from '@/core/answer'
import { parsed } from '@/core/storage'
import { getDBColInt, getDBColStr, isNull } from '@/core/values'
import { fields, listOf, money, type RawRow } from '../rows'

/** Why the platform takes what it had advanced back from the shop, and for which payment. */
export type RedPacketDeductionDetail = ReturnType<typeof deductionOf>
const deductionOf = (row: RawRow) => fields(row, ['name', 'reason', 'time', 'mode', 'sn', 'payNo', 'desc', 'typeText'], getDBColStr)

/** A red packet that a merchant bears. */
export type MerchantRedPacketRecord = ReturnType<typeof redPacketOf>
const redPacketOf = (row: RawRow) => {
  const detail = parsed<RawRow>(getDBColStr(row.extendJson))
  return {
    ...fields(row, ['statusName', 'productName', 'typeName'], getDBColStr),
    ...fields(
      row,
      [
        'status', // 1 is still to be drawn, 2 to 6 are drawn.
        'feeType',
      ],
      getDBColInt,
    ),
    amount: money(row.amount),
    deduction: isNull(detail) ? undefined : deductionOf(detail),
  }
}
const redPackets = {
  path: 'fund/withdraw/queryRedEnvelopeList',
  label: '获取红包详情',
  success: broughtData,
  answer: ({ data }: { data: unknown }) => listOf(data).map(redPacketOf),
} as const
/** Those of a payment (`transactionNo`) at a shop (`companyId`); with the `feeType` of deductions those that are deducted later. */
export const getYSRedpacketDetail = restCall('getYSRedpacketDetail', redPackets)
/** The same for the platform's operators. */
export const getPlatRedpacketDetail = restCall('getPlatRedpacketDetail', { ...redPackets, role: 'platform' })
