/*
 * Builds the client into dist for the mode that --mode names, then warns if it has no server to
 * ask.
 */
import { parseArgs } from 'node:util'
import { makeReady, stop } from './ready.mjs'

makeReady()
const { values } = parseArgs({ options: { mode: { type: 'string', default: 'production' } } })
const { build, resolveConfig } = await import('vite')
/**
 * Resolved with the same mode as the build, so the warning judges the settings that the build
 * gets.
 */
const { VITE_HAND, VITE_SERVER_ROOT } = (await resolveConfig({ mode: values.mode }, 'build', values.mode, 'production')).env

await build({ mode: values.mode, logLevel: 'warn' }).catch(({ message }) => stop(message))
console.log(`The client is built in dist (${values.mode}).`)
if (!VITE_SERVER_ROOT && VITE_HAND !== 'h5')
  console.warn(
    'It has no server: VITE_SERVER_ROOT is empty. On a phone it would ask itself; it works only as a site that the application server serves.',
  )
