import type { Component } from 'vue'
import type { LocationQueryRaw } from 'vue-router'

export interface MenuEntry {
  name: string
  icon: Component
  /** Without one the entry opens the customer-service chat. */
  path?: string
  query?: LocationQueryRaw
  isCheckLogin?: boolean
}
