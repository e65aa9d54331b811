/*
 * Tells a client which lotteries his code opens. The client sends the MD5 digest of the code,
 * which is compared with the digests of the codes known here: those of a fixed list by product
 * type, or those of the meetings in the state.
 */
import { createHash } from 'node:crypto'
import { type Operations, refuse } from '../operation'
import { timeText } from '../time'

/** Lotteries of a type of products that open with a code. */
const lotteries = [
  { typeId: 1, code: 'HUOGUO88', spellids: '3001,3002' },
  { typeId: 1, code: 'HUOGUO00', isUsed: true },
]

/**
 * The digest has to be in lowercase hex. A missing one matches no code.
 */
const isRight = (code: string, digest?: string) => createHash('md5').update(code).digest('hex') === digest

export const lotteryCodeOperations: Operations = {
  'main_productTypeActivity/checkProductTypeActivity': {
    signed: ['appId', 'lotteryCode_md5', 'typeId', 'timestamp'],
    answer({ params }) {
      // A wrong code is not refused: it gets an empty list.
      const opened = lotteries.filter(({ typeId, code }) => typeId === Number(params.typeId) && isRight(code, params.lotteryCode_md5))
      if (opened.some(({ isUsed }) => isUsed)) refuse('该抽奖码已使用')
      return { spellids: opened.map(({ spellids }) => ({ spellids, inputPassword: 0, is_addr: 0 })) }
    },
  },
  'main_conferenceActivity/checkConferenceActivity': {
    signed: ['appId', 'lotteryCode_md5', 'timestamp'],
    answer({ params }, { meetings }) {
      const now = timeText(new Date())
      const meant = meetings.filter(({ code }) => isRight(code, params.lotteryCode_md5))
      // Its code is on the invitations already, yet it opens with its first day.
      const open = meant.filter(({ startDate, endDate }) => startDate.slice(0, 10) <= now && now <= endDate)
      // Reached with a right code outside its days. One meeting still to come is enough for the
      // first message, even if another with the same code is over.
      if (meant.length && !open.length) refuse(meant.some(({ startDate }) => startDate > now) ? '会议抽奖还没有开始' : '会议抽奖已结束')
      return {
        spellids: open.map(({ id, title, spellids, inputPassword = 0, is_addr = 0 }) => ({ id, title, spellids, inputPassword, is_addr })),
      }
    },
  },
}
