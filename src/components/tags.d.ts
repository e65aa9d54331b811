import type * as kit from 'vant'
import type { HTMLAttributes } from 'vue'

/** All tags of the kit: van-button is its Button. */
type KitTags = { [Name in keyof typeof kit as `Van${Name}`]: (typeof kit)[Name] }

/** The tags that the build finds by itself, for the type check of the templates. */
declare module 'vue' {
  /** A click is heard on any component, from its element. All other events that a template listens to must be declared. */
  interface ComponentCustomProps {
    onClick?: HTMLAttributes['onClick']
    onKeydown?: HTMLAttributes['onKeydown']
  }

  export interface GlobalComponents extends KitTags {
    MTitle: typeof import('@/components/frame/MTitle.vue').default
    MSelect: typeof import('@/components/forms/MSelect.vue').default
    MSelect2: typeof import('@/components/forms/MSelect2.vue').default
    MLoading: typeof import('@/components/frame/MLoading.vue').default
  }
}
