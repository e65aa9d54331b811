import type { IncomingMessage, ServerResponse } from 'node:http'
import { type Plugin, runnerImport } from 'vite'

type LocalServer = typeof import('./localServer')
const file = '/server/localServer.ts'
const itsOwn = /^\/(spell|preview)\/|^\/(maps|app\/version\.xml)\?/

/** Lets Vite's own server answer for the application server too, in the mode `demo` alone. */
export function localServer(): Plugin {
  let env: Record<string, string>
  return {
    name: 'local-server',
    apply: (_, { mode }) => mode === 'demo',
    configResolved(config) {
      env = config.env
    },

    configureServer(server) {
      // Handlers are loaded again once they have changed. The state stays, and so does who is logged in.
      let state: ReturnType<LocalServer['createState']>
      server.middlewares.use(async (req: IncomingMessage, res: ServerResponse, next: (failure?: unknown) => void) => {
        if (!itsOwn.test(req.url!)) return next()
        try {
          const { createLocalServer, createState } = (await server.ssrLoadModule(file)) as LocalServer
          state ??= createState()
          createLocalServer(env, state)(req, res, next)
        } catch (failure) {
          next(failure)
        }
      })
    },

    async configurePreviewServer(server) {
      const { module } = await runnerImport<LocalServer>(`.${file}`, { root: server.config.root })
      server.middlewares.use(module.createLocalServer(env))
    },
  }
}
