import { fileURLToPath } from 'node:url'
import type { Rolldown } from 'vite'
import { firstPages } from './weight.mjs'

// ---- Which screens need a module ----

interface ModuleGraph {
  getModuleInfo(id: string): Rolldown.ModuleInfo | null
}
const source = (path: string) => fileURLToPath(new URL(`../src/${path}`, import.meta.url))

/** The facades import everything. So only the operations that a module calls count as needed. */
const facades = [source('services/AppCommon.ts'), source('services/merchant/MerchantApi.ts')]
const leadsEverywhere = (module: string) => facades.includes(module) || module.endsWith('vant/es/index.mjs')

/** Finds the modules that a part needs as soon as it is opened. A mistake here costs a request, and breaks nothing. */
function needsOf(graph: ModuleGraph) {
  const importsOf = (id: string) => graph.getModuleInfo(id)?.importedIds ?? []
  const codeOf = (id: string) => graph.getModuleInfo(id)?.code ?? ''
  const moduleOfName = new Map<string, string>()
  for (const module of facades.flatMap(importsOf))
    for (const [, name, names = name] of codeOf(module).matchAll(/^export (?:(?:async )?(?:const|function) (\w+)|{([^}]*)})/gm))
      names.split(/\W+/).forEach(exported => moduleOfName.set(exported, module))

  const known = new Map<string, string[]>()
  function needs(id: string): string[] {
    const imports = importsOf(id)
    const isCaller = imports.some(module => facades.includes(module))
    const called = isCaller ? [...codeOf(id).matchAll(/\b(?:AppCommon|MerchantApi)\.(\w+)/g)] : []
    const ofKit = imports.map(style => style.replace(/(?<=vant\/es\/[\w-]+)\/style\/index\.mjs$/, '/index.mjs'))
    const modules = [...imports, ...ofKit, ...called.map(([, name]) => moduleOfName.get(name) ?? '')]
    return [...new Set(modules)].filter(module => module && !leadsEverywhere(module))
  }
  return function modulesOf(entry: string): Set<string> {
    const found = new Set([entry])
    for (const id of found) {
      if (!known.has(id)) known.set(id, needs(id))
      known.get(id)!.forEach(module => found.add(module))
    }
    return found
  }
}

/** For each module the parts that need it: screens, pops and others that load by themselves. Each is named by its path below src. */
function usersByModule(graph: ModuleGraph): Map<string, string[]> {
  const modulesOf = needsOf(graph)
  const users = new Map<string, string[]>()
  const parts = new Set([source('client.ts')])
  for (const part of parts)
    for (const module of modulesOf(part)) {
      users.set(module, [...(users.get(module) ?? []), part.slice(source('').length)])
      graph.getModuleInfo(module)?.dynamicallyImportedIds.forEach(id => parts.add(id))
    }
  return users
}

// ---- Which modules share a file ----

const firstOf = (parts: string[]) => Object.entries(firstPages).flatMap(([name, page]) => (parts.includes(page) ? name : []))
/**
 * The product page and the shop share much that shows goods, and neither home nor login need it. What other first pages share comes with
 * the client.
 */
const areGoods = (parts: string[]) => firstOf(parts).join() === 'product,shop'

const ofMerchants = (parts: string[]) => parts.filter(part => part.startsWith('merchant/')).length
const isForAll = (parts: string[]) => ofMerchants(parts) > 1 && ofMerchants(parts) < parts.length
const roomsOf = (parts: string[]) => [...new Set(parts.map(part => part.split('/')[1]))]

/** Small modules that many screens need: a file of their own would cost more than they weigh. */
const small = /\/src\/core\/(?!carts)|~icons\/ph\/caret/
/** The kit's basis, for its buttons and nearly all other parts, apart from that of its pops, which the login doesn't need at first. */
const kit = /vant\/es\/(utils|composables\/use-route|locale|loading|icon|badge|button|config-provider)\b|@vant\/use/
const pops = /vant\/es\/(composables|popup|overlay)\/|pops\/PopFrame/

/**
 * The named files, each with a test whether it takes a module, given the parts that need it. A module that only one part needs stays with
 * that part. A file also takes the imports of its modules, and these are needed by at least as many parts: so the file for most parts
 * comes first.
 */
const files: Record<string, (parts: string[], id: string) => boolean | string | undefined> = {
  client: (parts, id) =>
    parts.includes('client.ts') || (firstOf(parts).length > 1 && !areGoods(parts)) || (firstOf(parts).length > 0 && small.test(id)),
  kit: (_, id) => kit.test(id),
  pops: (_, id) => pops.test(id),
  goods: areGoods,
  'a first page': parts => firstOf(parts)[0],
  services: (parts, id) => isForAll(parts) && /\/src\/(core|platform|services)\//.test(id),
  components: isForAll,
  merchant: parts => ofMerchants(parts) > 1 && (roomsOf(parts).length > 1 || `merchant-${roomsOf(parts)}`),
}

let users: Map<string, string[]> | undefined

/**
 * By itself the build would make a file for each set of screens that share something: dozens of small files before the first picture, and
 * more with every new screen.
 */
export const inFewFiles: Rolldown.CodeSplittingOptions = {
  groups: [
    { name: 'ahead', tags: ['$initial'], priority: 10 },
    ...Object.entries(files).map(([name, belongs], at): Rolldown.CodeSplittingGroup => ({
      debugName: name,
      priority: 9 - at,
      minShareCount: name === 'client' ? 1 : 2,
      name(id, graph) {
        users ??= usersByModule(graph)
        const file = belongs(users.get(id) ?? [], id)
        return file === true ? name : file || null
      },
    })),
  ],
}
