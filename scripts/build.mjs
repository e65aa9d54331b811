import { parseArgs } from 'node:util'
import { makeReady, stop } from './ready.mjs'

makeReady()
const { values } = parseArgs({ options: { mode: { type: 'string', default: 'production' } } })
const { build } = await import('vite')

await build({ mode: values.mode, logLevel: 'warn' }).catch(({ message }) => stop(message))
console.log(`The client is built in dist (${values.mode}).`)
