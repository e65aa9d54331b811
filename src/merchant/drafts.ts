import type { MemberProfile } from '@/core/user'
import type { MemberLevel } from '@/services/member/member'
import type { MemberRule, MemberRuleItem } from '@/services/merchant/memberProgramme'
import type { ShopStaff } from '@/services/merchant/shopStaff'
import type { Entry } from './applications/storeJoinInfo/entry'
import type { WxDraft } from './applications/wxApplication/application'
import type { YsDraft } from './applications/ysJJData_main/application'
import type { KnownMember } from './members/memberView/member'
import type { ExtrasDraft } from './products/extras/groups'
import type { TasteForm } from './products/extras/taste'
import type { ProductEditInfo } from './products/productEdit/product'
import type { ShopSettings } from './shop/storeSetup/settings'

declare module '@/components/forms/draft' {
  interface Drafts {
    memberLevel: { level: MemberLevel; isFirst: boolean; stored: string }
    member: KnownMember & { profile: MemberProfile }
    /** `stored` are the offers that the server knows. */
    memberRule: { rule: MemberRule; stored: readonly MemberRuleItem[] }
    shop: { settings: ShopSettings; stored: string }
    staff: ShopStaff
    /** `stored` is how it stood before anything was typed, see `unsavedIn`. */
    product: ExtrasDraft & { info: ProductEditInfo; stored: string; taste?: TasteForm }
    ysApplication: YsDraft
    wxApplication: WxDraft
    /** The shop's own groups of extras, from which its products get theirs. */
    extraTemplates: ExtrasDraft
    /** An application for a shop, and one that is being corrected. `stored` is what the server had when that began. */
    entry: { entry: Entry; stored: string }
    correctedEntry: { entry: Entry; stored: string }
  }
}
