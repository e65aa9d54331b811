import type { IncomingMessage, ServerResponse } from 'node:http'
import { type Plugin, runnerImport } from 'vite'

type LocalServer = typeof import('./localServer')
const file = '/server/localServer.ts'
const itsOwn = /^\/(spell|preview|kuaishou|maps|qqmapapi)\/|^\/(maps|api\/gljs|app\/version\.xml)\?/

/** Lets Vite's own server answer for the application server too, in the mode `demo` alone. */
export function localServer(): Plugin {
  let env: Record<string, string>
  let hasOtherSamples = false
  return {
    name: 'local-server',
    apply: (_, { mode }) => mode === 'demo',
    configResolved(config) {
      env = config.env
    },

    hotUpdate({ file }) {
      hasOtherSamples ||= /\/server\/(data\/|rows\/|state\.ts|history\.ts)/.test(file)
    },
    configureServer(server) {
      // Handlers are loaded again once they have changed. What users have done stays, unless the sample data is another.
      let state: ReturnType<LocalServer['createState']> | undefined
      server.middlewares.use(async (req: IncomingMessage, res: ServerResponse, next: (failure?: unknown) => void) => {
        if (!itsOwn.test(req.url!)) return next()
        try {
          const { createLocalServer, createState, renewed } = (await server.ssrLoadModule(file)) as LocalServer
          if (!state) state = createState()
          else if (hasOtherSamples) state = renewed(state)
          hasOtherSamples = false
          createLocalServer(env, state)(req, res, next)
        } catch (failure) {
          next(failure)
        }
      })
    },

    async configurePreviewServer(server) {
      const { module } = await runnerImport<LocalServer>(`.${file}`, {
        root: server.config.root,
        resolve: { alias: server.config.resolve.alias },
      })
      server.middlewares.use(module.createLocalServer(env))
    },
  }
}
