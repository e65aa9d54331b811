import type { Plugin, Rolldown } from 'vite'
import { filesOf, firstPages } from './weight.mjs'

const isStyle = (name: string) => name.endsWith('.css')

/**
 * A visit that begins on one of the first pages loads that page's code together with the main script, not after it, and its styles in one
 * file.
 */
export const firstPagesAhead = (): Plugin => {
  const sheets: Record<string, string> = {}
  return {
    name: 'first-pages-ahead',
    generateBundle(_, bundle) {
      for (const [name, page] of Object.entries(firstPages)) {
        const styles = filesOf(page, bundle).filter(isStyle)
        const source = styles.map(style => (bundle[style] as Rolldown.OutputAsset).source).join('')
        sheets[name] = this.getFileName(this.emitFile({ type: 'asset', name: `${name}.css`, source }))
      }
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle, path }) {
        if (!bundle || path !== '/index.html') return
        const client = filesOf(undefined, bundle)
        const pages = Object.entries(firstPages).map(([name, page]) => [
          name,
          [sheets[name], ...filesOf(page, bundle).filter(file => isStyle(file) || !client.includes(file))],
        ])
        // A style sheet that a script adds doesn't block the frame, so the client waits for it (`styled`). The single sheets are added as
        // disabled ones, so that the build's loader takes them as loaded.
        const children = `{
  const pages = ${JSON.stringify(Object.fromEntries(pages))}
  const files = pages[document.documentElement.dataset.first] ?? ${JSON.stringify(client.filter(isStyle))}
  const load = (rel, href, more) => document.head.append(Object.assign(document.createElement('link'), { rel, href: './' + href, ...more }))
  const [sheet, ...others] = files.filter(name => name.endsWith('.css'))
  files.forEach(name => name.endsWith('.js') && load('modulepreload', name))
  window.styled = new Promise(done => load('stylesheet', sheet, { onload: done, onerror: done }))
  others.forEach(name => load('stylesheet', name, { disabled: true }))
}`
        const ahead = client
          .filter(name => !isStyle(name) && !html.includes(name))
          .map(name => ({ tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `./${name}` }, injectTo: 'head' as const }))
        return { html, tags: [...ahead, { tag: 'script', children, injectTo: 'head' }] }
      },
    },
  }
}
