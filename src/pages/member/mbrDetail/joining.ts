/** What a user still lacks to hold a card, in the order in which he gets it. The numbers outlive the pages that he leaves for. */
export const missing = { nothing: 0, login: 1, wechat: 2, profile: 3, card: 4 } as const
export type Missing = (typeof missing)[keyof typeof missing]

interface Known {
  isLoggedIn: boolean
  /** WeChat's official account knows the user. */
  hasWechat: boolean
  /** The user's record as a member, whatever the shop; 0 for none. */
  memberId: number
  hasCard: boolean
}

export function missingOf({ isLoggedIn, hasWechat, memberId, hasCard }: Known): Missing {
  if (!isLoggedIn) return missing.login
  if (memberId > 0) return hasCard ? missing.nothing : missing.card
  return hasWechat ? missing.profile : missing.wechat
}

/**
 * What happens by itself when the page opens. Login and WeChat are asked for at once, the rest is offered first. A user who comes back
 * from a step (`leftFor`) goes straight on to the next one; if he has turned back there, he is left alone.
 */
export function nextStep(lacks: Missing, leftFor: number): 'go' | 'offer' | 'wait' {
  if (lacks === missing.nothing || lacks === leftFor) return 'wait'
  return leftFor > 0 || lacks === missing.login || lacks === missing.wechat ? 'go' : 'offer'
}
