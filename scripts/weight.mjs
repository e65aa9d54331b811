import { gzipSync } from 'node:zlib'

const sizes = new Map()
function sizeOf(file) {
  if (!sizes.has(file)) sizes.set(file, gzipSync(file.code ?? file.source).length)
  return sizes.get(file)
}
const sizeOfAll = files => files.reduce((sum, file) => sum + sizeOf(file), 0)

/** The files that come with a chunk: itself, the chunks it imports at once, and their styles. */
function loadedWith(chunk, output) {
  const found = new Set()
  const add = file => {
    if (found.has(file)) return
    found.add(file)
    for (const name of [...(file.imports ?? []), ...(file.viteMetadata?.importedCss ?? [])])
      add(output.find(({ fileName }) => fileName === name))
  }
  add(chunk)
  return [...found]
}
const loadedAtStart = output =>
  loadedWith(
    output.find(({ isEntry }) => isEntry),
    output,
  )

/** A screen's file begins with a small letter and lies in the folder of its area. */
const screenOf = ({ facadeModuleId }) => /\/src\/((?:pages|merchant)\/\w+\/[a-z]\w*)\.vue/.exec(facadeModuleId ?? '')?.[1]

/** What each route loads, the heaviest first. */
export function weightOfRoutes(output) {
  const start = new Set(loadedAtStart(output))
  const routes = output
    .filter(screenOf)
    .map(chunk => ({ name: screenOf(chunk), files: loadedWith(chunk, output).filter(file => !start.has(file)) }))
  const usersOf = file => routes.filter(({ files }) => files.includes(file)).length
  return routes
    .map(({ name, files }) => ({ name, own: sizeOfAll(files.filter(file => usersOf(file) === 1)), all: sizeOfAll(files) }))
    .sort((a, b) => b.own - a.own)
}

/** What each package adds to the script of the first screen: a compressed chunk is shared out among its modules by their length. */
export function packagesAtStart(output) {
  const home = output.filter(chunk => screenOf(chunk) === 'pages/home/mysy').flatMap(chunk => loadedWith(chunk, output))
  const packages = new Map()
  for (const file of new Set([...loadedAtStart(output), ...home])) {
    const modules = Object.entries(file.modules ?? {})
    const length = modules.reduce((sum, [, { renderedLength }]) => sum + renderedLength, 0)
    for (const [id, { renderedLength }] of modules) {
      const name = /.*\/node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(id)?.[1] ?? 'the client itself'
      packages.set(name, (packages.get(name) ?? 0) + (sizeOf(file) * renderedLength) / length)
    }
  }
  return [...packages].sort(([, a], [, b]) => b - a)
}
