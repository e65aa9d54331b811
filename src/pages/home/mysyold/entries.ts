/*
 * Keeps the menu of the home page as one ordered list and turns it into two pages for a given
 * deployment. Entries are filtered before the list is cut, so later ones move up into the places
 * of those left out. Position in the list therefore decides the page, and the name decides whether
 * an entry is hidden.
 */
import IconGuide from '~icons/ph/book-open-duotone'
import IconShow from '~icons/ph/camera-duotone'
import IconPrize from '~icons/ph/confetti-duotone'
import IconKing from '~icons/ph/crown-duotone'
import IconRedPacket from '~icons/ph/envelope-simple-duotone'
import IconHot from '~icons/ph/fire-duotone'
import IconGift from '~icons/ph/gift-duotone'
import IconChat from '~icons/ph/headset-duotone'
import IconMall from '~icons/ph/identification-card-duotone'
import IconCommander from '~icons/ph/medal-duotone'
import IconGoods from '~icons/ph/package-duotone'
import IconProducts from '~icons/ph/shopping-bag-duotone'
import IconFavourites from '~icons/ph/star-duotone'
import IconCoupons from '~icons/ph/ticket-duotone'
import IconNewcomers from '~icons/ph/user-plus-duotone'
import IconPair from '~icons/ph/users-duotone'
import IconGroups from '~icons/ph/users-three-duotone'
import IconWallet from '~icons/ph/wallet-duotone'
import type { MenuEntry } from '../mysy/menu'

/**
 * The names are also the keys of `isHidden` below, so renaming an entry here alone would make it
 * visible everywhere. Four entries share the path `/kuaipinqu` and differ only in their query.
 */
const entries: MenuEntry[] = [
  { name: '拼红包', icon: IconRedPacket, path: '/kuaipinqu', query: { title: '拼红包', lp: 4 } },
  { name: '拼商品', icon: IconProducts, path: '/bendishuo' },
  { name: '两人团', icon: IconPair, path: '/kuaipinqu', query: { title: '两人团', lp: 2 } },
  { name: '买就送', icon: IconGift, path: '/shoppinggive' },
  { name: '会员商城', icon: IconMall, path: '/dpshopmall' },
  { name: '新人区', icon: IconNewcomers, path: '/kuaipinqu', query: { title: '新人区', lp: 1 } },
  { name: '我的团', icon: IconGroups, path: '/myspelling' },
  { name: '钱包', icon: IconWallet, path: '/wallet-v2/wallet' },
  { name: '我是团长', icon: IconCommander, path: '/regcommander' },
  { name: '客服', icon: IconChat },
  { name: '热门区', icon: IconHot, path: '/kuaipinqu', query: { title: '热门区', lp: 3 } },
  { name: '抽大奖', icon: IconPrize, path: '/choudajiang' },
  { name: '拼客王', icon: IconKing, path: '/pinkewang' },
  { name: '晒一晒', icon: IconShow, path: '/commentlist', query: { lp: 1 } },
  { name: '优惠券', icon: IconCoupons, path: '/mycoupon' },
  { name: '我的货', icon: IconGoods, path: '/myList', query: { id: 0, title: '全部' } },
  { name: '收藏', icon: IconFavourites, path: '/collecTion' },
  { name: '玩法介绍', icon: IconGuide, path: '/wanfajieshaoList' },
]

interface Deployment {
  /** Shows the entries for trying things out. */
  isInner: boolean
  /**
   * Hides nothing by itself, only while `isOpenGWGroup` is false.
   */
  isIOS: boolean
  /** Whether an iPhone may show all about the group buys. */
  isOpenGWGroup: boolean
}

/** Ten entries a page. Entries that this user doesn't get leave no gap. */
export function menuPages({ isInner, isIOS, isOpenGWGroup }: Deployment): MenuEntry[][] {
  // A name that isn't listed gives `undefined` and is shown, so only the exceptions stand here.
  const isHidden: Record<string, boolean> = {
    抽大奖: !isInner || (isIOS && !isOpenGWGroup),
    我是团长: isIOS && !isOpenGWGroup,
  }
  const shown = entries.filter(({ name }) => !isHidden[name])
  // All 18 entries make pages of 10 and 8. If 我是团长 and 抽大奖 are hidden, 16 remain, 热门区 moves up to
  // the first page and the second has 6. The second page takes whatever is left, without a limit
  // of its own.
  return [shown.slice(0, 10), shown.slice(10)]
}
