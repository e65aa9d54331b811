import Bag from '~icons/ph/bag-duotone'
import BookOpen from '~icons/ph/book-open-duotone'
import Broadcast from '~icons/ph/broadcast-duotone'
import CaretRight from '~icons/ph/caret-right-bold'
import ChatDots from '~icons/ph/chat-centered-dots-duotone'
import CheckCircle from '~icons/ph/check-circle-duotone'
import Coin from '~icons/ph/coin-duotone'
import Coins from '~icons/ph/coins-duotone'
import Confetti from '~icons/ph/confetti-duotone'
import CreditCard from '~icons/ph/credit-card-duotone'
import Envelope from '~icons/ph/envelope-simple-duotone'
import EnvelopeOpen from '~icons/ph/envelope-simple-open-duotone'
import GearSix from '~icons/ph/gear-six'
import Gift from '~icons/ph/gift-duotone'
import HandArrowDown from '~icons/ph/hand-arrow-down-duotone'
import HandArrowUp from '~icons/ph/hand-arrow-up-duotone'
import HandCoins from '~icons/ph/hand-coins-duotone'
import Handshake from '~icons/ph/handshake-duotone'
import Headset from '~icons/ph/headset'
import IdentificationBadge from '~icons/ph/identification-badge-duotone'
import Info from '~icons/ph/info-duotone'
import MapPin from '~icons/ph/map-pin-duotone'
import MapPinFill from '~icons/ph/map-pin-fill'
import Megaphone from '~icons/ph/megaphone-duotone'
import Money from '~icons/ph/money-duotone'
import Monitor from '~icons/ph/monitor-duotone'
import Package from '~icons/ph/package-duotone'
import QrCode from '~icons/ph/qr-code-duotone'
import Receipt from '~icons/ph/receipt-duotone'
import Scroll from '~icons/ph/scroll-duotone'
import SealCheck from '~icons/ph/seal-check-duotone'
import ShoppingCart from '~icons/ph/shopping-cart-simple-duotone'
import Star from '~icons/ph/star-duotone'
import Storefront from '~icons/ph/storefront-duotone'
import Ticket from '~icons/ph/ticket-duotone'
import Trophy from '~icons/ph/trophy-duotone'
import Truck from '~icons/ph/truck-duotone'
import Wallet from '~icons/ph/wallet-duotone'
import Warehouse from '~icons/ph/warehouse-duotone'

/** Icons whose names stand in records. Code that knows its icon beforehand imports it by itself. */
export const iconTable = {
  iconPendingPay: Wallet,
  iconPendingShip: Package,
  iconPendingReceive: Truck,
  iconCompleted: CheckCircle,
  iconMyDraw: Gift,
  iconWallet: Money,
  iconCoupon: Ticket,
  iconAddress: MapPin,
  iconPoints: Coin,
  iconCollect: Star,
  iconRule: Scroll,
  iconGuide: BookOpen,
  iconSupply: Warehouse,
  iconChannelCoop: Broadcast,
  iconStoreCoop: Handshake,
  iconSettleIn: Storefront,
  iconMerchantLogin: IdentificationBadge,
  iconMerchantLogin2: Monitor,
  iconStorePromo: Megaphone,
  iconFeedback: ChatDots,
  iconAbout: Info,
  iconService: Headset,
  iconAccount: GearSix,

  iconSelectGoods: Bag,
  iconPayMoney: CreditCard,
  iconSuccessCheck: SealCheck,
  iconVerifyPick: QrCode,
  iconStartLottery: Confetti,
  iconGetPrize: Gift,
  iconGiftSmall: Gift,
  iconArrowRight: CaretRight,
  'cur-location': MapPinFill,

  'wallet-redpacket-lottery': EnvelopeOpen,
  'wallet-redpacket-refund': Envelope,
  'wallet-redpacket-spend': ShoppingCart,
  'wallet-coin-lottery': Trophy,
  'wallet-coin-refund': Coin,
  'wallet-coin-recharge-self': Coins,
  'wallet-coin-recharge-in': HandArrowDown,
  'wallet-coin-recharge-out': HandArrowUp,
  'wallet-coin-spend': HandCoins,
  'wallet-goods-refund': Receipt,
  'wallet-goods-buy': Bag,
}
