import type * as kit from 'vant'

/** All tags of the kit: van-button is its Button. */
type KitTags = { [Name in keyof typeof kit as `Van${Name}`]: (typeof kit)[Name] }

/** The tags that the build finds by itself, as the templates are checked against them. */
declare module 'vue' {
  export interface GlobalComponents extends KitTags {
    MTitle: typeof import('./MTitle.vue').default
    MSelect: typeof import('./MSelect.vue').default
    MSelect2: typeof import('./MSelect2.vue').default
    MLoading: typeof import('./MLoading.vue').default
  }
}
