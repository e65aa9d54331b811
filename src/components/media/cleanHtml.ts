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

/** For what is only text with links and pictures. */
export const fewTags: Config = {
  ALLOWED_TAGS: ['div', 'span', 'img', 'a', 'p', 'br', 'strong', 'em'],
  ALLOWED_ATTR: ['src', 'alt', 'href', 'target', 'title'],
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
}
export const getSanitizedContent = (html: string): string => DOMPurify.sanitize(html, fewTags)
