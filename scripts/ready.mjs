import { execSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

/** Ends the script with a plain sentence, where a stack trace would help nobody. */
export function stop(message) {
  console.error(message)
  process.exit(1)
}

const packagesOf = lock => JSON.parse(readFileSync(lock, 'utf8')).packages

/** npm keeps a list of what it has installed; an installation that broke off leaves none. */
function isInstalled() {
  const list = 'node_modules/.package-lock.json'
  if (!existsSync(list)) return false
  const installed = packagesOf(list)
  // Optional packages are made for other systems as well.
  return Object.entries(packagesOf('package-lock.json')).every(
    ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
  )
}

/** Checks and installs everything that a command of the project needs before it can load its first package. */
export function makeReady() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) stop(`Node 20.19 or later is needed, this is ${process.versions.node}.`)

  process.chdir(fileURLToPath(new URL('..', import.meta.url)))
  if (isInstalled()) return
  console.log('Installing the packages …')
  try {
    execSync('npm ci --no-audit --no-fund --loglevel=error', { stdio: 'inherit' })
  } catch {
    stop('The packages could not be installed: `npm ci` failed, its reason stands above.')
  }
}
