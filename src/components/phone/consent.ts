import { usePop } from '@/components/pops/pop'
import { checkAppAgrPrivacy } from '@/core/startUp'

/** Work that needs the privacy policy waits until the user has accepted it. The pop that asks him stands in the template. */
export function useConsent() {
  const { Pop: PrivacyPop, open } = usePop(() => import('@/components/login/AgreePrivacyPoliciesPop.vue'))
  function withConsent(work: () => unknown) {
    if (checkAppAgrPrivacy()) work()
    else void open({ closeAgreePrivacyPoliciesPop: isAgreed => isAgreed && work() })
  }
  return { PrivacyPop, withConsent }
}
