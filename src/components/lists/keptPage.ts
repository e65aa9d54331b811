import { inject, type InjectionKey } from 'vue'

/** Tells the frame of a kept page from which pages the user comes back to it. */
export const keptPage: InjectionKey<(details: readonly string[]) => void> = Symbol('keptPage')

/**
 * A kept page comes back as it was, with its rows and its place, when the user returns to the same address from one of these pages
 * (by route name). From anywhere else, and for another user, it is built anew.
 */
export const useKeptPage = (...details: string[]) => inject(keptPage, undefined)?.(details)
