/*
 * Measures the built client on a simulated slow phone and prints the results beside their limits.
 * The demo client is built into a temporary folder and served locally; openings, taps and
 * scrolling are measured against that server, which is closed before the weights of packages and
 * routes are printed from the build's output. A limit that is exceeded is only marked in the text.
 */
import { parseArgs } from 'node:util'
import { makeReady } from './ready.mjs'

// Static imports would be evaluated before this call, so the modules below are loaded by import()
// after it.
makeReady()
const { measureOpening, measureScrolling, measureTap } = await import('./slowPhone.mjs')
const { packagesAtStart, scriptLimit, weightOfRoutes } = await import('./weight.mjs')
const { buildDemo, serveDemo } = await import('./demo.mjs')

/** npm run bench -- [/address …] [--scroll /address] [--list] [--tap] */
const { positionals, values } = parseArgs({
  allowPositionals: true,
  options: { scroll: { type: 'string' }, list: { type: 'boolean' }, tap: { type: 'boolean' } },
})
const firstPages = ['/', '/spxiangq?gid=3001', '/lifeList?id=102', '/denglu']
/**
 * Any address or option replaces the default pages: `--tap` alone measures the tap and opens none
 * of them.
 */
const addresses = positionals.length || Object.keys(values).length ? positionals : firstPages

const kb = bytes => `${(bytes / 1024).toFixed(1)} KB`
const seconds = ms => `${(ms / 1000).toFixed(2)} s`
const whole = ms => `${Math.round(ms)} ms`

/** What is measured of an address: its title, its limit, how it is written. */
const measures = {
  script: ['script', scriptLimit, kb],
  total: ['all files', Infinity, kb],
  firstPaint: ['first paint', 600, seconds],
  largestPaint: ['largest paint', 2000, seconds],
  blocked: ['blocked', 250, whole],
}

async function printScrolling(title, address) {
  const { frames, longest, slow, distance } = await measureScrolling(address)
  console.log(`\n${title} scrolled by ${distance} px on a slow phone`)
  console.log(`  longest frame ${whole(longest)}, ${slow} of ${frames} over 50 ms`)
}

if (values.list) {
  const page = 'tests/longList/index.html'
  const { folder, remove } = await buildDemo(page)
  const { address, close } = await serveDemo(folder)
  // The list has a build and server of its own, and both go even when measuring fails.
  await printScrolling('A list of 10 000 rows', address + page).finally(() => Promise.all([close(), remove()]))
}

const { folder, output, remove } = await buildDemo()
const { address, close } = await serveDemo(folder)
try {
  for (const path of addresses) {
    console.log(`\n${path} on a slow phone, median of 3`)
    // Within this loop `values` are the measurements; after it the name means the options again.
    const values = await measureOpening(`${address}#${path}`)
    for (const [key, [title, limit, written]] of Object.entries(measures)) {
      // Limits are in the unit measured: a largest paint of 2100 ms prints 2.10 s, limit 2.00 s,
      // EXCEEDED. Exactly 2000 passes.
      const verdict = limit === Infinity ? '' : `limit ${written(limit)}${values[key] > limit ? '  EXCEEDED' : ''}`
      console.log(`  ${title.padEnd(14)}${written(values[key]).padStart(9)}  ${verdict}`)
    }
  }
  if (values.tap) console.log(`\nFrom a card to its product on a slow phone: ${seconds(await measureTap(address))}, limit 1.50 s`)
  if (values.scroll) await printScrolling(values.scroll, `${address}#${values.scroll}`)
} finally {
  await close()
  await remove()
}

console.log('\nScript of the first screen by package, compressed')
for (const [name, size] of packagesAtStart(output).slice(0, 12)) console.log(`  ${kb(size).padStart(9)}  ${name}`)

console.log('\nRoutes, compressed: files of their own, all that opening them loads after the start, and how many files that is')
for (const { name, own, all, count } of weightOfRoutes(output))
  console.log(`  ${kb(own).padStart(9)} ${kb(all).padStart(9)} ${String(count).padStart(4)}  ${name}`)
