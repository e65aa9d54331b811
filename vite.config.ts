import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import Icons from 'unplugin-icons/vite'
import Components from 'unplugin-vue-components/vite'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { firstPagesAhead } from './scripts/firstPages.ts'
import { inFewFiles } from './scripts/grouping.ts'
import { localServer } from './server/vite.ts'

/** `m-title` and its like are ours, named by their tags alone. src/components/tags.d.ts has their types. */
const folderOfBlock: Record<string, string> = { MTitle: 'frame', MLoading: 'frame', MSelect: 'forms', MSelect2: 'forms' }
const ourBlocks = (tag: string) =>
  folderOfBlock[tag] ? { name: 'default', from: `@/components/${folderOfBlock[tag]}/${tag}.vue` } : undefined

/** The kit writes its icon font into its style sheet, where every screen would pay for it. As a file it loads with the first icon. */
const iconFontAsFile = (): Plugin => ({
  name: 'icon-font-as-file',
  enforce: 'pre',
  load(id) {
    if (!/vant\/es\/icon\/index\.css$/.test(id.split('?')[0])) return
    const font = at('./node_modules/.cache/kit-icons.woff2')
    return readFileSync(id.split('?')[0], 'utf8').replace(/url\(["']?data:font\/woff2[^,]*,([^"')]+)["']?\)/, (_, data: string) => {
      mkdirSync(at('./node_modules/.cache'), { recursive: true })
      writeFileSync(font, Buffer.from(data, 'base64'))
      return `url("${font}")`
    })
  },
})

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig(({ mode }) => ({
  base: './',
  // The local run and the tests have settings of their own: what .env says of a deployment is not for them.
  // They have a folder to themselves, for Vite misses what is added beside them.
  envDir: ['demo', 'test'].includes(mode) ? './server/settings' : undefined,
  resolve: { alias: { '@': at('./src'), '#server': at('./server') } },
  plugins: [
    vue({ features: { optionsAPI: false }, template: { compilerOptions: { isCustomElement: tag => tag.startsWith('wx-open-launch-') } } }),
    // The kit's components and our m-… blocks are found by their tags; all others are imported by name, so that a search finds who uses them.
    Components({ dirs: [], resolvers: [ourBlocks, VantResolver()], dts: false }),
    // A picture that says nothing is not read out. One with an aria-label is, all the same.
    Icons({ compiler: 'vue3', defaultClass: 'icon', scale: 1, iconCustomizer: (_, __, props) => void (props.role = 'none') }),
    iconFontAsFile(),
    firstPagesAhead(),
    localServer(),
  ],
  // The kit's components are found while the pages are compiled. Prepared one by one they would reload the page each time.
  optimizeDeps: { exclude: ['vant'], include: ['vant > @vant/use', 'vant > @vant/popperjs'] },
  build: {
    // What only newer browsers can do, src/tsconfig.json keeps out of the code.
    target: ['chrome92', 'safari15.4'],
    cssCodeSplit: true,
    modulePreload: { polyfill: false },
    rolldownOptions: { output: { codeSplitting: inFewFiles } },
  },
  test: {
    environment: './tests/dom.ts',
    globalSetup: 'tests/domInOneFile.ts',
    testTimeout: 60_000,
    hookTimeout: 60_000,
    setupFiles: 'tests/clock.ts',
    include: ['{src,server,scripts}/**/*.test.ts'],
    // The kit's components load their styles themselves, which only Vite can read.
    server: { deps: { inline: ['vant'] } },
  },
}))
