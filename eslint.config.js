import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, posix, relative } from 'node:path'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import prettier from 'eslint-config-prettier'

/** What screens ask is called through them, and through them alone. */
const facades = ['services/AppCommon', 'services/merchant/MerchantApi']
const behindFacades = facades.flatMap(facade =>
  [...readFileSync(`src/${facade}.ts`, 'utf8').matchAll(/ from '(.+)'$/gm)].map(([, path]) => ({
    name: posix.join('@', facade, '..', path),
    message: `Call ${posix.basename(facade)}.name(…). Only types are imported from here.`,
    allowTypeImports: true,
  })),
)

/** Imports point one way: pages and merchant → components → services → core; platform is used by all and uses none. */
const mayNotImport = (files, ...folders) => ({
  files: files.map(folder => `src/${folder}/**`),
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      {
        paths: behindFacades,
        patterns: folders.map(folder => ({ group: [`@/${folder}/**`], message: 'Imports point one way, see ARCHITECTURE.md.' })),
      },
    ],
  },
})

/** Handed on as an object a facade brings every service along, into whichever page comes first. */
const facadesAreNoObjects = [
  'error',
  ...facades
    .map(facade => posix.basename(facade))
    .flatMap(name => [
      {
        selector: `:not(MemberExpression[computed=false], ImportNamespaceSpecifier, TSQualifiedName, TSTypeQuery) > Identifier[name=${name}]`,
        message: `Call ${name}.name(…) where it is needed: taken apart, assigned or passed on, it brings all services into the first page.`,
      },
      {
        selector: `ImportDeclaration[source.value=/\\b${name}$/] > :not(Literal, ImportNamespaceSpecifier[local.name=${name}])`,
        message: `The facade is imported whole and has one name: import * as ${name}.`,
      },
    ]),
]

const partsThatLoad = {
  selector: 'ImportSpecifier[imported.name=defineAsyncComponent]',
  message: 'loadLater asks for a lost file again. A pop that is opened by a tap has usePop.',
}

/** What else the oldest browsers lack, the types of src/tsconfig.json know. */
const noLookbehind = { selector: 'Literal[regex.pattern=/\\(\\?<[=!]/]', message: 'Safari reads no lookbehind before 16.4.' }

/** The files of ours that a file imports, types included. What it loads later (`import()`) may lead back to it. */
const importsOf = remembered(file =>
  [...readFileSync(file, 'utf8').matchAll(/ from '(@|\.\.?)\/(.+)'$/gm)]
    .map(([, root, path]) => join(root === '@' ? join(import.meta.dirname, 'src') : join(dirname(file), root), path))
    .map(path => (path.endsWith('.vue') ? path : `${path}.ts`))
    .filter(path => existsSync(path)),
)
function remembered(find) {
  const known = new Map()
  return key => known.get(key) ?? known.set(key, find(key)).get(key)
}
/** The shortest way on which the imports of a file lead back to it. */
function circleOf(file) {
  const importers = new Map([[file, undefined]])
  for (const [importer] of importers)
    for (const imported of importsOf(importer)) {
      if (imported === file) return wayTo(importer, importers)
      if (!importers.has(imported)) importers.set(imported, importer)
    }
}
const wayTo = (file, importers) => (file ? [...wayTo(importers.get(file), importers), file] : [])

/** Files in a circle can only be understood, moved and tried together. */
const noCircles = {
  create: ({ filename, report }) => ({
    Program(node) {
      const way = circleOf(filename)?.map(file => relative(import.meta.dirname, file))
      if (way) report({ node, loc: { line: 1, column: 0 }, message: `Imports lead back to this file: ${[...way, way[0]].join(' → ')}` })
    },
  }),
}

/** So it shows at the import whether a file needs its own room alone, and a room can be moved whole. */
const roomOf = path => /^src\/(pages|components|merchant)\/([\w-]+\/)?/.exec(path)?.[0]
const waysToImport = {
  create({ filename, report }) {
    const file = relative(import.meta.dirname, filename)
    function check({ source }) {
      const [, root, path] = /^(@|\.\.?)(\/.+)$/.exec(source?.value) ?? []
      if (!root) return
      const imported = root === '@' ? `src${path}` : join(dirname(file), root, path)
      const isOwn = imported.startsWith(roomOf(file))
      if (isOwn === (root === '@') && imported.startsWith('src/'))
        report({
          node: source,
          message: isOwn
            ? "Within its room a file is imported from './'."
            : `Import '@${imported.slice(3)}': it lies outside of this room.`,
        })
    }
    return { ImportDeclaration: check, ImportExpression: check }
  },
}

/** In the local server imports point one way, too: rows and sample data know no answers, and what all answers share knows none of them. */
const serverMayImport = (files, imports) => ({
  files: files.map(file => `server/${file}`),
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      { patterns: [{ regex: `^(?!${imports.source})\\.`, message: 'Imports point one way, see ARCHITECTURE.md.' }] },
    ],
  },
})

export default ts.config(
  { ignores: ['dist', 'node_modules', 'android', 'ios'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/essential'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      'vue/multi-word-component-names': 'off',
      'no-undef': 'off',
      '@typescript-eslint/no-unused-expressions': ['error', { allowShortCircuit: true, allowTernary: true }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_', ignoreRestSiblings: true }],
      eqeqeq: ['error', 'smart'],
      'no-restricted-syntax': [...facadesAreNoObjects, partsThatLoad],
      'vue/no-restricted-syntax': facadesAreNoObjects,
    },
  },
  { plugins: { own: { rules: { 'no-circles': noCircles, 'ways-to-import': waysToImport } } } },
  {
    files: ['src/**'],
    rules: {
      'no-restricted-syntax': [...facadesAreNoObjects, partsThatLoad, noLookbehind],
      'vue/no-restricted-syntax': [...facadesAreNoObjects, noLookbehind],
    },
  },
  { files: ['{src,server}/**'], rules: { 'own/no-circles': 'error' } },
  { files: ['src/{pages,components,merchant}/**'], rules: { 'own/ways-to-import': 'error' } },
  mayNotImport(['platform'], 'core', 'services', 'components', 'shell', 'pages', 'merchant'),
  mayNotImport(['core'], 'services', 'components', 'shell', 'pages', 'merchant'),
  mayNotImport(['services'], 'components', 'shell', 'pages', 'merchant'),
  mayNotImport(['shell']),
  mayNotImport(['components'], 'shell', 'pages', 'merchant'),
  mayNotImport(['pages'], 'merchant'),
  mayNotImport(['merchant'], 'pages'),
  serverMayImport(['rows/**', 'data/**'], /\.\/|\.\.\/(rows\/|data\/|time$|system\/pictures$)/),
  serverMayImport(['state.ts'], /\.\/(rows|data)\//),
  serverMayImport(['{lists,operation,request,send,sessions,time,written}.ts'], /\.\/((rows|data)\/)?\w+$/),
  prettier,
)
