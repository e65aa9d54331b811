import type { LocationQuery, LocationQueryRaw } from 'vue-router'
import { fetched } from '@/components/lottery/activity'
import { goTo } from '@/core/navigation'
import { kept } from '@/core/storage'
import { decoded } from '@/core/urls'
import { getDBColInt, getDBColStr } from '@/core/values'
import type { PrizeAddress } from '@/services/lottery/lottery'

/**
 * The address book answers in the address of this page. Anybody can write that into a link, and the history repeats it: so a question goes
 * along with the user, and only its own answer counts, once.
 */
export function askForAddress(query: LocationQueryRaw) {
  const question = Math.random().toString(36).slice(2)
  kept.prizeQuestion.write(question)
  return goTo('/recaddrmanage', { ...query, tag: 3, question })
}

/** What the address book has answered. Who has left it without a choice has chosen nothing. */
export function takeAnswer(query: LocationQuery): { addrId: number; addr: PrizeAddress } | undefined {
  const question = getDBColStr(query.question)
  if (!question || question !== kept.prizeQuestion.read()) return undefined
  kept.prizeQuestion.remove()
  const addrId = getDBColInt(query.adid)
  // Who was to pick it up already, and comes back so, stays known by his name.
  if (addrId === fetched && getDBColInt(query.addrid) === fetched) return undefined
  const [name, mobile, address] = [query.adn, query.adm, query.add].map(text => decoded(getDBColStr(text)))
  if (addrId === fetched) return { addrId, addr: { name, mobile, address: '自提（无需收货地址）' } }
  return addrId > 0 && address ? { addrId, addr: { name, mobile, address } } : undefined
}
