import { notRefused, restCall } from '@/core/answer'

/**
 * Declares an operation of the back office, which says yes with many a code. Those that older pages are called back by know 0 and 200
 * alone and are declared by `restCall`, like all others.
 */
/* @__NO_SIDE_EFFECTS__ */
export const merchantCall: typeof restCall = (name, operation) => restCall(name, { success: notRefused, ...operation })
