import { picked } from '../lists'

const ofOrders = [
  ...['orderId', 'payNo', 'linkNo', 'periodsid', 'synid', 'sourceId', 'mark', 'productAttribute'],
  ...['companyId', 'companyName', 'userId', 'contact', 'headerImg', 'receiveUser'],
  ...['odtype', 'spellType', 'wxtype', 'wxday', 'way', 'few', 'table_num', 'printed'],
  ...['status', 'pstatus', 'checked', 'isbc', 'isrd', 'isrdsm'],
  ...['deliveryflag', 'deliveryId', 'deliveryStatus', 'deliverytime', 'expectedArriveTime'],
  ...['anum', 'hxcnt', 'owcnt', 'totalNum', 'zpall'],
  ...['amount', 'payamount', 'pay', 'coinsAmount', 'otamount', 'cmoney', 'redmoneysm', 'bgfee', 'exfee', 'fgfee'],
  ...['allamt', 'allanum', 'allpay', 'couponids', 'create_date', 'update_date', 'win_date'],
]
const ofPaidOrders = [
  ...ofOrders,
  ...['ostatus', 'productName', 'gid', 'wrQRCodeTag', 'synimage', 'sellerRemarks', 'linkman', 'tele', 'addr', 'mobile'],
  ...['paymodecode', 'couponAmount', 'memberDiscountAmount', 'memberDiscountRate', 'freeOrderAmount', 'freeOrderCnt', 'isflag'],
  ...['refundAmount', 'refundNum', 'shoppingCoinMoney', 'prizeRecordList'],
]
const ofGroupBuys = [
  ...ofPaidOrders,
  ...['id', 'oid', 'sn', 'type', 'periods', 'cnt', 'wincnt', 'endDate', 'mbfg', 'mbId', 'earnestMark', 'periods_switch', 'flag'],
  ...['hxstatus', 'write_off_type', 'write_off_day', 'hx_day', 'zpcnt', 'combo_num', 'attributeOne', 'lblname'],
  ...['product_id', 'productId', 'photos', 'price', 'spellprice', 'spellGroupPrice', 'successNum', 'lotteryNum', 'red_set'],
  ...['big_red_money', 'big_red_money_b', 'small_red_money', 'couponMoney', 'secend_couponMoney', 'redmoney', 'retmoney', 'cmoneysm'],
  ...['win', 'issp', 'prizeType', 'winMark', 'gradeValue', 'spellGrade', 'periodsSwitch'],
]

/** Whether an order is paid, and no more of how far it has come since then. */
export const toldOfOrder = <Row extends object>(row: Row) => picked(row, ofOrders)
/** That as well (`ostatus`), what was saved with it, and where it goes. */
export const toldOfPaidOrder = <Row extends object>(row: Row) => picked(row, ofPaidOrders)
/** And the group buy that it is in, with what its draw has brought. */
export const toldOfGroupBuy = <Row extends object>(row: Row) => picked(row, ofGroupBuys)
