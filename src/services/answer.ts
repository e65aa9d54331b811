import type { AnswerOf } from '@/core/answer'
import type * as AppCommon from './AppCommon'

/** What the answering function of an operation is given: `dowithGetOrderList(...[rows, status]: Answer<'getOrderList'>)`. */
export type Answer<Name extends keyof typeof AppCommon> = AnswerOf<(typeof AppCommon)[Name]>
