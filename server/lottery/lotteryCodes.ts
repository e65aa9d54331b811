import { createHash } from 'node:crypto'
import { sampleMeetings } from '../data/lotteries'
import { type Operations, refuse } from '../operation'

/** Lotteries of a type of products that open with a code. */
const lotteries = [
  { typeId: 1, code: 'HUOGUO88', spellids: '3001,3002' },
  { typeId: 1, code: 'HUOGUO00', isUsed: true },
]

const isRight = (code: string, digest?: string) => createHash('md5').update(code).digest('hex') === digest

export const lotteryCodeOperations: Operations = {
  'main_productTypeActivity/checkProductTypeActivity': {
    signed: ['appId', 'lotteryCode_md5', 'typeId', 'timestamp'],
    answer({ params }) {
      const opened = lotteries.filter(({ typeId, code }) => typeId === Number(params.typeId) && isRight(code, params.lotteryCode_md5))
      if (opened.some(({ isUsed }) => isUsed)) refuse('该抽奖码已使用')
      return { spellids: opened.map(({ spellids }) => ({ spellids, inputPassword: 0, is_addr: 0 })) }
    },
  },
  'main_conferenceActivity/checkConferenceActivity': {
    signed: ['appId', 'lotteryCode_md5', 'timestamp'],
    answer: ({ params }) => ({
      spellids: sampleMeetings(new Date())
        .filter(({ code }) => isRight(code, params.lotteryCode_md5))
        .map(({ id, title, spellids }) => ({ id, title, spellids, inputPassword: 0, is_addr: 0 })),
    }),
  },
}
