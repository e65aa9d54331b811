import { gzipSync } from 'node:zlib'

/** The pages on which most visits begin. index.html tells from the address which of them it is. */
export const firstPages = {
  home: 'pages/home/mysy.vue',
  product: 'pages/groupbuy/spxiangq.vue',
  shop: 'pages/shops/lifeList.vue',
  login: 'pages/account/denglu.vue',
}
/** The limit in bytes for the compressed script that is loaded before one of them is seen. */
export const scriptLimit = 110 * 1024

/** The names of a chunk, of the chunks that it imports at once, and of their styles, in the order in which Vite loads them. */
function loadedWith(chunk, bundle, names = new Set()) {
  if (chunk?.type !== 'chunk' || names.has(chunk.fileName)) return names
  names.add(chunk.fileName)
  chunk.imports.forEach(name => loadedWith(bundle[name], bundle, names))
  chunk.viteMetadata?.importedCss.forEach(name => names.add(name))
  return names
}
/** The files for a visit that begins on this page. Without a page they are those of the client, which every visit needs. */
export function filesOf(page, bundle) {
  const names = new Set()
  for (const file of ['main.ts', 'client.ts', page])
    loadedWith(
      Object.values(bundle).find(({ moduleIds }) => file && moduleIds?.some(id => id.endsWith(`/src/${file}`))),
      bundle,
      names,
    )
  return [...names]
}

// ---- What a build weighs ----

const sizes = new Map()
function sizeOf(file) {
  if (!sizes.has(file)) sizes.set(file, gzipSync(file.code ?? file.source).length)
  return sizes.get(file)
}
const sizeOfAll = files => files.reduce((sum, file) => sum + sizeOf(file), 0)
const bundleOf = output => Object.fromEntries(output.map(file => [file.fileName, file]))

const scriptsOf = (page, output) => {
  const bundle = bundleOf(output)
  return filesOf(page, bundle)
    .map(name => bundle[name])
    .filter(({ type }) => type === 'chunk')
}
export const scriptOfFirstPages = output =>
  Object.fromEntries(Object.entries(firstPages).map(([name, page]) => [name, sizeOfAll(scriptsOf(page, output))]))

/** A screen's file begins with a small letter and lies in the folder of its area. */
const screenOf = ({ facadeModuleId }) => /\/src\/((?:pages|merchant)\/\w+\/[a-z]\w*)\.vue/.exec(facadeModuleId ?? '')?.[1]

/** What each route loads, the heaviest first. */
export function weightOfRoutes(output) {
  const bundle = bundleOf(output)
  const start = filesOf(undefined, bundle)
  const routes = output.filter(screenOf).map(chunk => ({
    name: screenOf(chunk),
    files: [...loadedWith(chunk, bundle)].filter(name => !start.includes(name)).map(name => bundle[name]),
  }))
  const usersOf = file => routes.filter(({ files }) => files.includes(file)).length
  return routes
    .map(({ name, files }) => ({
      name,
      count: files.length,
      own: sizeOfAll(files.filter(file => usersOf(file) === 1)),
      all: sizeOfAll(files),
    }))
    .sort((a, b) => b.own - a.own)
}

/**
 * How much each package adds to the script of the first screen. The size of a compressed chunk is divided among its modules by their
 * length.
 */
export function packagesAtStart(output) {
  const packages = new Map()
  for (const file of scriptsOf(firstPages.home, output)) {
    const modules = Object.entries(file.modules)
    const length = modules.reduce((sum, [, { renderedLength }]) => sum + renderedLength, 0)
    for (const [id, { renderedLength }] of modules) {
      const name = /.*\/node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(id)?.[1] ?? 'the client itself'
      packages.set(name, (packages.get(name) ?? 0) + (sizeOf(file) * renderedLength) / length)
    }
  }
  return [...packages].sort(([, a], [, b]) => b - a)
}
