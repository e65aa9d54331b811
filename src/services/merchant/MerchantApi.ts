/**
 * Everything that the merchant's back office asks of the server: `import * as MerchantApi from '@/services/merchant/MerchantApi'`.
 * All of it goes out in the consumer's session, also on merchant pages.
 */
export * from './fundBills'
export * from './fundCentre'
export * from './merchantProducts'
export * from './productClasses'
export * from './productSetups'
export * from './productSpecs'
export { getGiftListByPayNo } from '../order/order'
export { mergeOrderGiftList } from './sellerOrder'
export * from './photoReading'
export * from './sellerOrders'
export * from './shopPayouts'
export * from './shopRecords'
export * from './shopStaff'
export * from './specTemplates'
export * from './subAccounts'
export * from './ysApplication'
