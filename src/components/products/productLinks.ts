// What `lp` says in links. The pages that they open know it as `loginType`.

/** To a product: how the user came there. */
export const Arrival = {
  ordinary: 0,
  candidate: 1, // A commander who may open a case.
  toCase: 2, // Of a commander.
  plain: 3, // To a period that belongs to no commander.
  fromShare: 4, // The purchase had asked for it.
}

/** To a zone of draws, for those whose page or cards say more than what each buyer sees. */
export const Zone = {
  newcomers: 1, // With advertisements.
  localLife: 5, // A page of its own, with what is paid back.
  forCommanders: 10, // What a commander can open a case of.
  ownCases: 11,
  mainPage: 13,
  endedCases: 20,
}
