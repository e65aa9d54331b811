/*
 * Holds what the user has chosen of one product and computes text, price and amount from it. The
 * index of the specification and the count live here, but the specifications and the labels with
 * their `checked` marks lie on the page, which the cart code reads too. `page.proDataInfo` must be
 * set before getGWProductDetail is called. That call starts the choice afresh, while renew reads
 * the same data again with the present choice as its wish. Both go through read, which also writes
 * the price of the chosen specification back into the product.
 */
import { computed, reactive, ref } from 'vue'
import { toastFailure } from '@/core/ask'
import { accMul, sumOf } from '@/core/money'
import type { Outcome } from '@/core/outcome'
import { toast } from '@/core/toast'
import { getNumListByStr, type Id } from '@/core/values'
import * as AppCommon from '@/services/AppCommon'
import { mostPerOrder } from '@/services/order/orderTerms'
import { listOf, money } from '@/services/rows'
import { lineToChange } from './cartLine'
import type { ProductPage } from './page'
import {
  checkedLabels,
  firstChoice,
  isAvailable,
  labelChoice,
  leftOf,
  type ProductLabel,
  type ProductSpec,
  readSpecs,
  withLabelsChecked,
} from './specs'

export type Choice = ReturnType<typeof useChoice>

/** What the user takes of the product: a specification, labels that go with it, and how many. */
export function useChoice(page: ProductPage) {
  const selDIndex = ref(0)
  const buyNum = ref(1)
  const hasFailed = ref(false)
  // True from a successful first read until the user changes specification or labels. It decides
  // how mustSelList groups its entries, and renew leaves it as it is.
  const isPreselected = ref(true)

  /** Nothing until the specifications have come: then nothing can be bought either. */
  const selSpec = computed((): ProductSpec | undefined => page.productDetailList[selDIndex.value])
  // While no specification is there this is false, so a page that is still loading doesn't count
  // as sold out.
  const isSoldOut = computed(() => Boolean(selSpec.value && !isAvailable(selSpec.value)))
  const selSpecPhoto = computed(() => selSpec.value?.photo ?? page.proDataInfo?.photo ?? '')

  /** The chosen labels as an order names them: one entry for each group. Preselected labels have an entry each. */
  const mustSelList = computed(() =>
    page.productLabelDetailList.flatMap(group => {
      const labels = checkedLabels(group)
      if (isPreselected.value) return labels.map(label => labelChoice(group, [label]))
      return labels.length ? [labelChoice(group, labels)] : []
    }),
  )
  const selSpecContent = computed(() =>
    [selSpec.value?.specs, ...mustSelList.value.map(({ selLblNames }) => selLblNames)].filter(Boolean).join('/'),
  )

  const selSpellGroupPrice = computed(() => {
    const labels = page.productLabelDetailList.flatMap(checkedLabels)
    // The product's own price stands in just as long as no specification has been read.
    const price = selSpec.value?.spellGroupPrice ?? page.proDataInfo?.spellGroupPrice ?? 0
    return sumOf([price, ...labels.map(({ lblprice }) => lblprice)])
  })
  // With a deposit the labels and the specification have no influence on what is paid now: 3.3
  // stays 3.3, and three pieces make 9.9.
  const unitPrice = computed(() => (page.proDataInfo?.earnestMark === 1 ? page.proDataInfo.earnestMoney : selSpellGroupPrice.value))
  const buyAmount = computed(() => accMul(unitPrice.value, buyNum.value))
  const isSingleLimit = computed(() => page.proDataInfo !== null && mostPerOrder(page.proDataInfo) === 1)

  async function getGWProductDetail() {
    // The old lists go before the request, so selSpec is undefined while it runs and after it
    // fails.
    Object.assign(page, { productDetailList: [], productLabelDetailList: [] })
    hasFailed.value = false
    const { failure } = await read(page.selSCDid, getNumListByStr(page.selSCLid, ','))
    hasFailed.value = Boolean(failure)
    // A refusal is told here. Of other failures, such as a lost connection, this function says
    // nothing and just sets hasFailed.
    if (failure?.refused) toastFailure(failure, '获取商品详情失败！')
    if (failure) return
    isPreselected.value = true
    startCount()
  }
  /** The shop can have changed its prices since they were read. What the user has chosen stays chosen. */
  async function renew() {
    // The lists are not emptied here, unlike at the first read: if the request fails, the old
    // prices and the choice stay in place. The count isn't touched either.
    if (!selSpec.value) return
    const labels = page.productLabelDetailList.flatMap(checkedLabels)
    await read(
      selSpec.value.productDetailId,
      labels.map(({ lblid }) => lblid),
    )
  }

  async function read(wantedId: Id, wantedLabels: number[]): Promise<Outcome<unknown>> {
    const product = page.proDataInfo!
    const { data, failure } = await page.visit.ask(AppCommon.getGWProductDetail, { status: 0, invalid: 0, pid: product.id })
    if (failure) return { failure }

    const { specs, groups } = readSpecs(listOf(data), product)
    // The wished specification is that of the cart's line at the first read and the present one at
    // a renewal. It is looked up by its id, as the index may differ in the new list.
    selDIndex.value = firstChoice(specs, wantedId)
    page.productDetailList = specs
    page.productLabelDetailList = withLabelsChecked(groups, wantedLabels)

    // The page tells the price of what is chosen on it.
    const { spellGroupPrice } = specs[selDIndex.value]
    // A specification without a price leaves the product's price alone. Otherwise the remainder
    // must follow it: 10.1 with a deposit of 3.3 leaves 6.8.
    if (spellGroupPrice > 0) {
      product.spellGroupPrice = spellGroupPrice
      if (product.earnestMark === 1) product.remainPayMoney = money(spellGroupPrice - product.earnestMoney)
    }
    return { data }
  }

  function exchangeDetail(index: number) {
    const spec = page.productDetailList[index]
    // A tap on the present specification must end here, or startCount would throw away the count
    // that the user has set.
    if (!spec || index === selDIndex.value) return
    if (!isAvailable(spec)) return toast('库存不足！')
    selDIndex.value = index
    isPreselected.value = false
    startCount()
  }

  function selectProductLabels({ labels, isSingleSel }: ProductSpec, tapped: ProductLabel) {
    // Read before the group is cleared, since clearing also unchecks the tapped label. A second
    // tap on a checked label therefore leaves a single-choice group with nothing chosen.
    const isChecked = !tapped.checked
    if (isSingleSel) labels.forEach(label => (label.checked = false))
    tapped.checked = isChecked
    isPreselected.value = false
  }

  // When the user came to change a line of the cart, its number is the start, even after a move to
  // another specification: lineToChange goes by what the page was opened with, not by selDIndex.
  const startCount = () => void (buyNum.value = lineToChange(page)?.line.number ?? 1)
  function computeItemCount(op: '-' | '+') {
    const most = page.proDataInfo?.pay_max_num ?? 0
    if (op === '-' && buyNum.value <= 1) return toast('数量不能小于1')
    // A limit of 0 means that there is none. The product's limit is tested before the stock, so it
    // is the one told when both are reached.
    if (op === '+' && most > 0 && buyNum.value >= most) return toast(`对不起，最多只能选${most}份！`)
    if (op === '+' && selSpec.value && buyNum.value >= leftOf(selSpec.value)) return toast(`仅剩${leftOf(selSpec.value)}份`)
    buyNum.value += op === '+' ? 1 : -1
  }

  // As a reactive object the refs are unwrapped: callers write `choice.buyNum` without `.value`,
  // but must not destructure it, or they keep a value that no longer changes.
  return reactive({
    getGWProductDetail,
    renew,
    hasFailed,
    selDIndex,
    selSpec,
    isSoldOut,
    selSpecContent,
    selSpecPhoto,
    mustSelList,
    selSpellGroupPrice,
    unitPrice,
    buyNum,
    buyAmount,
    isSingleLimit,
    exchangeDetail,
    selectProductLabels,
    computeItemCount,
    startCount,
  })
}
