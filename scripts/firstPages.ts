import { fileURLToPath } from 'node:url'
import type { Plugin, Rolldown } from 'vite'

/** Where most visits begin. index.html tells from the address which of them it is. */
const firstPages = { home: 'home/mysy', product: 'groupbuy/spxiangq' }

// ---- Their code in a few files ----

interface ModuleGraph {
  getModuleInfo(id: string): Rolldown.ModuleInfo | null
}

/** They lead to everything. What is used of them counts, not that they are imported. */
const facades = /services\/AppCommon\.ts$|vant\/es\/index\.mjs$/

/** The modules that a page needs as soon as it is opened. A mistake here would cost a request, and break nothing. */
function modulesOf(page: string, graph: ModuleGraph): Set<string> {
  const found = new Set<string>()
  const importsOf = (id: string) => graph.getModuleInfo(id)?.importedIds ?? []
  const codeOf = (id: string) => graph.getModuleInfo(id)?.code ?? ''
  const moduleOfName = new Map<string, string>()

  function add(id: string) {
    if (found.has(id) || facades.test(id)) return
    found.add(id)
    const imports = importsOf(id)
    imports.forEach(add)
    const facade = imports.find(name => name.endsWith('AppCommon.ts'))
    if (!facade) return
    if (!moduleOfName.size)
      for (const module of importsOf(facade))
        for (const [, name] of codeOf(module).matchAll(/^export (?:async )?(?:const|function) (\w+)/gm)) moduleOfName.set(name, module)
    for (const [, name] of codeOf(id).matchAll(/\bAppCommon\.(\w+)/g)) if (moduleOfName.has(name)) add(moduleOfName.get(name)!)
  }
  add(fileURLToPath(new URL(`../src/pages/${page}.vue`, import.meta.url)))
  return found
}

const modules = new Map<string, Set<string>>()
function isOnPage(page: string, id: string, graph: ModuleGraph) {
  if (!modules.has(page)) modules.set(page, modulesOf(page, graph))
  return modules.get(page)!.has(id)
}

/** What so many of the first pages share with other screens. */
const ofFirstPages = (count: number): Rolldown.CodeSplittingGroup => ({
  debugName: `shared by ${count}`,
  minShareCount: 2,
  priority: count,
  test: id => !id.includes('node_modules/vant'),
  name(id, graph) {
    const pages = Object.entries(firstPages).filter(([, page]) => isOnPage(page, id, graph))
    return pages.length === count ? pages.map(([name]) => name).join('-') : null
  },
})

/**
 * What several screens share would be split by who shares it: into dozens of small files before the first picture, and into more with every
 * new screen. What the first pages need of it lies together instead. A group takes along what its modules import.
 */
export const inFewFiles: Rolldown.CodeSplittingOptions = {
  groups: [
    { name: 'start', tags: ['$initial'], priority: 4 },
    { name: 'kit', test: /vant\/es\/(utils|composables|locale|loading)|@vant\/use/, priority: 3 },
    ofFirstPages(2),
    ofFirstPages(1),
  ],
}

// ---- Their files ahead ----

/** Whoever opens the site at one of them gets that page's code together with the main script, not after it, and its styles in one file. */
export const firstPagesAhead = (): Plugin => {
  const sheets: Record<string, string> = {}

  /** The files that come with a page, in the order in which Vite loads them: the styles of a page after those of its blocks, which they change. */
  function filesOf(page: string, bundle: Rolldown.OutputBundle) {
    const files = new Set<string>()
    function add(chunk?: Rolldown.OutputBundle[string]) {
      if (chunk?.type !== 'chunk' || files.has(chunk.fileName)) return
      files.add(chunk.fileName)
      chunk.imports.forEach(name => add(bundle[name]))
      chunk.viteMetadata?.importedCss.forEach(style => files.add(style))
    }
    const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
    add(chunks.find(({ isEntry }) => isEntry))
    add(chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(`/pages/${page}.vue`)))
    const isStyle = (name: string) => name.endsWith('.css')
    return { styles: [...files].filter(isStyle), scripts: [...files].filter(name => !isStyle(name)) }
  }

  return {
    name: 'first-pages-ahead',
    generateBundle(_, bundle) {
      for (const [name, page] of Object.entries(firstPages)) {
        const source = filesOf(page, bundle)
          .styles.map(style => (bundle[style] as Rolldown.OutputAsset).source)
          .join('')
        sheets[name] = this.getFileName(this.emitFile({ type: 'asset', name: `${name}.css`, source }))
      }
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle, path }) {
        const [link, main] = /<link rel="stylesheet"[^>]*href="\.\/([^"]+)">/.exec(html) ?? []
        if (!bundle || !link || path !== '/index.html') return
        const pages = Object.entries(firstPages).map(([name, page]) => [name, { sheet: sheets[name], ...filesOf(page, bundle) }])
        // A style sheet that a script asks for does not hold up the frame; the client waits for it. The single files count as loaded.
        const children = `{
  const page = ${JSON.stringify(Object.fromEntries(pages))}[document.documentElement.dataset.first]
  const load = (rel, href, more) => document.head.append(Object.assign(document.createElement('link'), { rel, href: './' + href, ...more }))
  page?.scripts.forEach(href => load('modulepreload', href))
  window.styled = new Promise(done => load('stylesheet', page?.sheet ?? '${main}', { onload: done, onerror: done }))
  page?.styles.forEach(href => load('stylesheet', href, { disabled: true }))
}`
        return { html: html.replace(link, ''), tags: [{ tag: 'script', children, injectTo: 'head' }] }
      },
    },
  }
}
