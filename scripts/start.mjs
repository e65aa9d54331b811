import { existsSync, readdirSync } from 'node:fs'
import { makeReady, stop } from './ready.mjs'

makeReady()
const { createServer } = await import('vite')

// All components of the kit are prepared at the start. Vite would find those of a screen only when it is first opened, and reload the
// page in the user's hands. The list has every name that the code uses for them: a missing one would load a second kit, whose pops don't
// know those of the first.
const kit = readdirSync('node_modules/vant/es')
  .filter(name => existsSync(`node_modules/vant/es/${name}/style/index.mjs`))
  .flatMap(name => [`vant/es/${name}`, `vant/es/${name}/style`, `vant/es/${name}/style/index`])

const { HOST, PORT } = process.env
const server = await createServer({
  mode: 'demo',
  logLevel: 'warn',
  server: { host: HOST || '127.0.0.1', port: Number(PORT || 5173), strictPort: Boolean(PORT) },
  optimizeDeps: { include: ['vant/es', ...kit] },
})
await server.listen().catch(({ message }) => stop(`${message}. PORT=… chooses another one.`))

const { local, network } = server.resolvedUrls
console.log(`The client runs at ${[...local, ...network].join(' and ')}\nCtrl+C ends it.`)
