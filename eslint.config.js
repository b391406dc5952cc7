/*
 * Sets which lint rules hold for which files, as a list of entries that ESLint applies from top to
 * bottom. Every entry whose `files` match adds to the result, and a later setting of a rule wins
 * over an earlier one. The broad presets and the shared rules therefore come first, and the
 * narrower entries for Vue files, app code, screens and tests adjust them. The three rules from
 * `scripts` are registered as the plugin `project` in the shared entry; `import-direction` is
 * switched on there, the other two only for files under `src` that aren't tests.
 */
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import tseslint from 'typescript-eslint'
import importDirection from './scripts/importDirection.mjs'
import lazyCode from './scripts/lazyCode.mjs'
import oldBrowsers from './scripts/oldBrowsers.mjs'

/**
 * The order matters at both ends: `disableTypeChecked` must follow the presets and the shared
 * entry, or rules that need type information would run on plain scripts, and `prettier` stands
 * last to switch off formatting rules that the presets turn on. Options of a rule are replaced,
 * not merged, so a second `no-restricted-imports` for the same files would drop the first list.
 * The `modal` selector lets a call pass if `cancel: false` occurs anywhere inside it: `modal({
 * cancel: false })` passes, `modal({ title })` is reported.
 */
export default [
  { ignores: ['dist/', 'test-results/', 'playwright-report/', 'android/', 'ios/'] },
  ...tseslint.configs.recommendedTypeChecked,
  ...vue.configs['flat/recommended'],
  {
    languageOptions: {
      globals: { ...globals.browser, ...globals.node },
      parserOptions: {
        parser: tseslint.parser,
        projectService: true,
        extraFileExtensions: ['.vue'],
      },
    },
    plugins: {
      project: {
        rules: {
          'import-direction': importDirection,
          'lazy-code': lazyCode,
          'old-browsers': oldBrowsers,
        },
      },
    },
    rules: {
      'project/import-direction': 'error',
      // An async handler may stand where its caller ignores the result.
      '@typescript-eslint/no-misused-promises': [
        'error',
        { checksVoidReturn: { arguments: false } },
      ],
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', destructuredArrayIgnorePattern: '^_', ignoreRestSiblings: true },
      ],
      '@typescript-eslint/switch-exhaustiveness-check': [
        'error',
        { considerDefaultExhaustiveForUnions: true },
      ],
      // These interfaces are filled by module augmentation.
      '@typescript-eslint/no-empty-object-type': [
        'error',
        { allowWithName: '^(RouteTable|RouteQueries|Store)$' },
      ],
      '@typescript-eslint/no-base-to-string': 'off',
      '@typescript-eslint/require-await': 'off',
      '@typescript-eslint/unbound-method': 'off',
    },
  },
  {
    files: ['**/*.vue'],
    rules: {
      // Only vue-tsc knows the types of imported components and of template refs.
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-call': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
      '@typescript-eslint/no-unsafe-return': 'off',
      // A page's file is named by its route.
      'vue/multi-word-component-names': 'off',
      // A v-model handler taken as a prop has a colon in its name.
      'vue/prop-name-casing': 'off',
      'vue/require-default-prop': 'off',
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    rules: { 'project/old-browsers': 'error' },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    // The page frame loads these files' imports through useCode.
    ignores: ['**/*.test.ts', 'src/page{Loader,Files}.ts'],
    rules: { 'project/lazy-code': 'error' },
  },
  {
    files: ['src/{pages,components,composables}/**'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', { name: 'innerWidth', message: 'Use appWidth().' }],
      'no-restricted-syntax': [
        'error',
        {
          selector:
            "CallExpression[callee.name='modal']:not(:has(Property[key.name='cancel'][value.value=false]))",
          message: 'Ask through page.ask(), which a page that was left never shows.',
        },
      ],
      'no-restricted-imports': [
        'error',
        {
          name: '@/core/request/api',
          message: 'Addresses belong to src/data: declare an endpoint.',
        },
        {
          name: '@/core/request/http',
          importNames: ['$http', 'directRequest'],
          message: 'Use callApi.',
        },
      ],
    },
  },
  {
    files: ['**/*.test.ts', 'tests/**/*.ts'],
    rules: {
      'project/import-direction': 'off',
      // Vitest's matchers, such as expect.any(), are of type any.
      '@typescript-eslint/no-unsafe-assignment': 'off',
    },
  },
  { files: ['**/*.{js,mjs}'], ...tseslint.configs.disableTypeChecked },
  prettier,
]
