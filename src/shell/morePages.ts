/** All screens but the first ones. A screen's file begins with a small letter; components beside it with a capital one. */
const pages = import.meta.glob(['../pages/*/[a-z]*.vue', '../merchant/*/[a-z]*.vue', '../merchant/money/WithdrawalComponent.vue'])

/** Loads the code of a page when it is first opened. */
export const pageOf = (file: string) => pages[`../${file}.vue`]()
