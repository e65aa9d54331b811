import type { LocationQuery, LocationQueryRaw } from 'vue-router'
import { fetched, fetchedText } from '@/components/lottery/activity'
import { goTo } from '@/core/navigation'
import { kept } from '@/core/storage'
import { decoded } from '@/core/urls'
import { getDBColInt, getDBColStr } from '@/core/values'
import type { PrizeAddress } from '@/services/lottery/lottery'

/**
 * The address book answers through the link of this page. Anybody can write such a link, and the browser's history repeats it. So each
 * question has a number that the user takes along, and only its own answer counts, once.
 */
export function askForAddress(query: LocationQueryRaw) {
  const question = Math.random().toString(36).slice(2)
  kept.prizeQuestion.write(question)
  return goTo('/recaddrmanage', { ...query, tag: 3, question })
}

/** What the address book has answered: nothing if the user has left it without a choice. */
export function takeAnswer(query: LocationQuery): { addrId: number; addr: PrizeAddress } | undefined {
  const question = getDBColStr(query.question)
  if (!question || question !== kept.prizeQuestion.read()) return undefined
  kept.prizeQuestion.remove()
  const addrId = getDBColInt(query.adid)
  // The winner was to pick the prize up already, and still is: his name and number stay as they are.
  if (addrId === fetched && getDBColInt(query.addrid) === fetched) return undefined
  const [name, mobile, address] = [query.adn, query.adm, query.add].map(text => decoded(getDBColStr(text)))
  if (addrId === fetched) return { addrId, addr: { name, mobile, address: fetchedText } }
  return addrId > 0 && address ? { addrId, addr: { name, mobile, address } } : undefined
}
