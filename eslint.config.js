import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import prettier from 'eslint-config-prettier'

/** Imports point one way: pages and merchant → components → services → core; platform is used by all and uses none. */
const mayNotImport = (files, ...folders) => ({
  files: files.map(folder => `src/${folder}/**`),
  rules: {
    '@typescript-eslint/no-restricted-imports': [
      'error',
      { patterns: [{ group: folders.map(folder => `@/${folder}/**`), message: 'Imports point one way, see ARCHITECTURE.md.' }] },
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
    },
  },
  mayNotImport(['platform'], 'core', 'services', 'components', 'shell', 'pages', 'merchant'),
  mayNotImport(['core'], 'services', 'components', 'shell', 'pages', 'merchant'),
  mayNotImport(['services'], 'components', 'shell', 'pages', 'merchant'),
  mayNotImport(['components'], 'shell', 'pages', 'merchant'),
  prettier,
)
