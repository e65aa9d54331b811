import { existsSync, readdirSync } from 'node:fs'
import { makeReady, stop } from './ready.mjs'

makeReady()
const { createServer } = await import('vite')

// Prepared at the start: Vite would find those of a screen when it is first opened, and reload the page under the user's hands.
// All of them, by each name that the code has for them: what is missing here would bring a second kit, whose pops know nothing of the first one's.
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
