/** What a draw can bring, in the words for its buyer. `remark` tells the kinds apart for us. */
export const gwPrizeTypeList = (
  [
    [110, '运气不错，收获多重惊喜', '红包总额', '马上提现', '红包可提现，实物奖品可到店领取', '多等奖：红包+奖品', 'gwprd_redpecket'],
    [120, '运气不错，获得现金红包', '无门槛/可提现', '马上提现', '红包自动到账我的钱包里面', '多等奖：红包', 'gwmoreredpecket'],
    [130, '运气不错，抽中奖品', '', '知道了', '抽中的实物奖品可到店核销领取', '多等奖：奖品', 'gwmgprd'],
    [211, '手气爆棚，获得大奖红包', '无门槛/可提现', '马上提现', '红包自动到账我的钱包里面', '非多等奖——单订单：大红包', 'gwbigredpecket'],
    [
      212,
      '运气不错，获得现金红包',
      '无门槛/可提现',
      '马上提现',
      '红包自动到账我的钱包里面',
      '非多等奖——单订单：小红包',
      'gwsmallredpecket',
    ],
    [213, '运气不错，抽中特价商品', '', '知道了', '请尽快去门店核销取货', '非多等奖——单订单：特价团', 'gwspecprd'],
    [220, '运气不错，获得现金红包', '无门槛/可提现', '马上提现', '红包自动到账我的钱包里面', '非多等奖——多订单：红包', 'gwmoreredpecket'],
  ] as const
).map(([id, title, redDescribe, btnTxt, btmDescribe, remark, picture]) => ({
  id,
  title,
  redDescribe,
  btnTxt,
  btmDescribe,
  remark,
  gifsrc: `lottery_2025_${picture}.gif`,
}))
