import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'

/** The built client for the local server. It gets a folder of its own, so that dist keeps what was built for a deployment. */
export async function buildDemo(page = 'index.html') {
  const folder = await mkdtemp(join(tmpdir(), 'client-'))
  const remove = () => rm(folder, { recursive: true, force: true })
  const { NODE_ENV } = process.env
  // A test runner sets this to "test", and the libraries would be built with the help for their developers.
  process.env.NODE_ENV = 'production'
  try {
    const { output } = await build({
      mode: 'demo',
      logLevel: 'warn',
      build: { outDir: folder, emptyOutDir: true, rollupOptions: { input: page } },
    })
    return { folder, output, remove }
  } catch (failure) {
    await remove()
    throw failure
  } finally {
    if (NODE_ENV) process.env.NODE_ENV = NODE_ENV
  }
}

/** Serves the built client compressed, as a host does, with a local server in its first state behind it. */
export async function serveDemo(folder) {
  const server = await preview({ mode: 'demo', logLevel: 'warn', build: { outDir: folder }, preview: { host: '127.0.0.1', port: 0 } })
  return { address: server.resolvedUrls.local[0], close: () => server.close() }
}
