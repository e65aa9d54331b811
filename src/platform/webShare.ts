/** What a browser itself offers to pass a page on. */

/** Opens the phone's own sheet with apps and people to share with. */
export async function shareByBrowser(page: {
  title: string
  text: string
  url: string
}): Promise<'done' | 'cancelled' | 'failed' | 'absent'> {
  if (!navigator.share) return 'absent'
  return navigator.share(page).then(
    () => 'done',
    (failure: Error) => (failure.name === 'AbortError' ? 'cancelled' : 'failed'),
  )
}

/** Answers whether the text can now be pasted. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copySelected(text)
  }
}

/** Older web views, and pages without https, can only copy selected text. */
function copySelected(text: string): boolean {
  const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}
