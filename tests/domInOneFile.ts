import { mkdirSync, renameSync, statSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { build, type Rolldown } from 'vite'

const at = (path: string) => fileURLToPath(new URL(`../node_modules/${path}`, import.meta.url))
const target = at('.cache/dom.mjs')
const timeOf = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

/** Builds the file again after each installation. */
export default async function () {
  if (timeOf(target) > timeOf(at('.package-lock.json'))) return
  const { output } = (await build({
    configFile: false,
    logLevel: 'warn',
    build: { ssr: at('happy-dom/lib/index.js'), write: false, rolldownOptions: { output: { codeSplitting: false } } },
    ssr: { noExternal: true },
  })) as Rolldown.RolldownOutput
  mkdirSync(at('.cache'), { recursive: true })
  // Written under another name first: a second run may be reading the file.
  writeFileSync(`${target}.${process.pid}`, output[0].code)
  renameSync(`${target}.${process.pid}`, target)
}
