import { execSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const names = ['chromium', 'chromium-browser', 'google-chrome']

function onPath(name) {
  for (const folder of process.env.PATH.split(delimiter)) {
    try {
      accessSync(join(folder, name), constants.X_OK)
      return join(folder, name)
    } catch {
      // Not in this folder.
    }
  }
}

const found = () => process.env.CHROMIUM || names.map(onPath).find(Boolean)

/** The browser that tests and bench drive: the path in CHROMIUM, one found on PATH, or, on a Debian that we own, a new one. */
export function chromiumPath() {
  if (!found() && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium …')
    execSync('apt-get update && apt-get install -y chromium fonts-noto-cjk', {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      stdio: ['ignore', 'ignore', 'inherit'],
    })
  }
  const path = found()
  if (!path) throw new Error('Chromium is missing. Install it (and a Chinese font), or name its program in CHROMIUM.')
  return path
}
