import { clsQuery, type Extra } from '@/core/query'
import { type OldApiResponse, postCommonClsAPI } from '@/core/requestApi'

/** Has a code sent to a mobile number. Unlike all others this operation calls success 1. `pmap` are the codes of the day. */
export const sendSMSCode = (mobile: string, parameters: Extra = '') =>
  postCommonClsAPI<OldApiResponse<{ pmap?: unknown[] } | null>>(
    '发送短信验证码',
    'w',
    clsQuery('main_user', 'sendCode', [
      ['companyId', -7],
      ['mobile', mobile],
    ]),
    parameters,
  )
