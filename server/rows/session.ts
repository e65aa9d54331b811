/*
 * What the server knows of a request's sender from its token.
 */
import type { Role } from '@/core/requestClient'

export interface Session {
  role: Role
  /**
   * For a merchant it is the id of his account, through which `counterOf` finds his shop.
   */
  userId: number
}
