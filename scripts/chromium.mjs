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
      // The program isn't in this folder.
    }
  }
}

const found = () => process.env.CHROMIUM || names.map(onPath).find(Boolean)

/**
 * The browser for tests and bench: the one that CHROMIUM names, or one on PATH. On a Debian where we are root it is installed when
 * missing.
 */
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
