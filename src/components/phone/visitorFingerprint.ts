import { ask } from '@/core/ask'
import { checkAppAgrPrivacy } from '@/core/startUp'
import * as AppCommon from '@/services/AppCommon'
import { settings } from '@/settings'

/** WeChat's browser names the kind of network, which changes on the way home: without it a visitor keeps his number. */
export const steadyUserAgent = (userAgent: string) => userAgent.replace(/\bNetType\/\w*/, '')

/**
 * Counts this visit under a number that stands for the browser and its device. The phone app reads its device only with the user's
 * consent.
 */
export async function reportVisitor() {
  if (settings.hand === 'app' && !checkAppAgrPrivacy()) return
  const { load, murmurX64Hash128 } = await import('@fingerprintjs/fingerprintjs')
  const agent = await load({ monitoring: false })
  const { components } = await agent.get()
  const values = Object.values(components).map(component => JSON.stringify('value' in component ? component.value : null))
  const accessId = murmurX64Hash128(steadyUserAgent(navigator.userAgent) + values.join(''), 31)
  void ask(AppCommon.addVisitorBWFingerInfo, { accessId })
}
