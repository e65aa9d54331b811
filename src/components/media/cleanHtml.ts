import DOMPurify, { type Config } from 'dompurify'

/**
 * Markup from the server may format, not act. Beyond scripts and handlers that leaves out style sheets (they would hold for the
 * whole app), forms (they would ask for passwords in our name) and the names that the app's own styles look for.
 */
export const rules: Config = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
  FORBID_ATTR: ['id', 'class', 'name', 'popover'],
}

export const cleanHtml = (html: string): string => DOMPurify.sanitize(html, rules)
