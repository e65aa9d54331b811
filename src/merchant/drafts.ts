import type { Edited } from '@/components/forms/editing'
import type { MemberProfile } from '@/core/user'
import type { MemberLevel } from '@/services/member/member'
import type { MemberRule } from '@/services/merchant/memberProgramme'
import type { ShopRank, ShopStaff } from '@/services/merchant/shopStaff'
import type { Entry } from './applications/storeJoinInfo/entry'
import type { WxDraft } from './applications/wxApplication/application'
import type { YsDraft } from './applications/ysJJData_main/application'
import type { MemberFunctions } from './members/memberFunSet/functions'
import type { KnownMember } from './members/memberView/member'
import type { ExtrasDraft } from './products/extras/groups'
import type { TasteForm } from './products/extras/taste'
import type { ProductEditInfo } from './products/productEdit/product'
import type { ShopSettings } from './shop/storeSetup/settings'

declare module '@/components/forms/draft' {
  interface Drafts {
    /** `isFirst`: the shop has none yet. */
    memberLevel: Edited<MemberLevel> & { isFirst: boolean }
    memberFunctions: Edited<MemberFunctions>
    member: Edited<KnownMember & { profile: MemberProfile }>
    memberRule: Edited<MemberRule>
    shop: Edited<ShopSettings>
    staff: Edited<ShopStaff>
    staffRank: Edited<ShopRank>
    product: ExtrasDraft & Edited<ProductEditInfo> & { taste?: TasteForm }
    ysApplication: YsDraft
    wxApplication: WxDraft
    /** The shop's own groups of extras, from which its products get theirs. */
    extraTemplates: ExtrasDraft
    /** An application for a shop, and one that is being corrected. `stored` is what the server had when that began. */
    entry: { entry: Entry; stored: string }
    correctedEntry: { entry: Entry; stored: string }
  }
}
