import { Readable } from 'node:stream'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { http } from '@/core/http'
import type { TokenInfo } from '@/core/store/types'
import { settings } from '@/settings'
import { createLocalServer } from '../localServer'
import { issueToken } from '../sessions'
import type { State } from '../state'

/**
 * A phone without a network: what the client declares is asked of the local server itself, so a test goes the whole road.
 * On it a user is logged in, and the merchant of a shop, if one is named.
 */
export function usePhone(state: State, userId: number, companyId?: number) {
  const merchant = state.accounts.find(account => account.companyId === companyId)
  connect(state, [issueToken(state, 'personal', userId), ...(merchant ? [issueToken(state, 'merchant', merchant.id)] : [])])
}
/** A phone on which nobody is logged in. */
export const useGuestPhone = (state: State) => connect(state, [])
/** The phone of an operator of the platform, who is logged in as nobody else. */
export const useOffice = (state: State) => connect(state, [issueToken(state, 'platform', 9001)])

function connect(state: State, tokens: TokenInfo[]) {
  const handle = createLocalServer({ VITE_SIGN_KEY: settings.signKey }, state)
  const session = Object.fromEntries(tokens.map(({ tokenName, tokenValue }) => [tokenName, tokenValue]))

  http.send = ({ url, method = 'GET', headers, data }) =>
    new Promise(done => {
      const form = data instanceof URLSearchParams && { 'content-type': 'application/x-www-form-urlencoded' }
      const own = Object.entries(headers ?? {}).map(([name, value]) => [name.toLowerCase(), value])
      const { pathname, search } = new URL(url, 'http://phone')
      const req = Object.assign(Readable.from(data === undefined ? [] : [Buffer.from(String(data))]), {
        url: pathname + search,
        method,
        socket: {},
        headers: { ...Object.fromEntries(own), ...form, ...session },
      })
      let status = 0
      const res = {
        writeHead: (code: number) => (status = code),
        end: (text: string) => done({ status, data: JSON.parse(text) }),
      }
      void handle(req as unknown as IncomingMessage, res as unknown as ServerResponse, () => done({ status: 404, data: null }))
    })
}
