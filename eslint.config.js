import prettier from 'eslint-config-prettier'
import importSort from 'eslint-plugin-simple-import-sort'
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'
import importRules from './eslint.imports.js'

/** Device APIs; pages must use them through `src/runtime/`. */
const phoneOnly = [
  'window',
  'document',
  'navigator',
  'location',
  'history',
  'localStorage',
  'sessionStorage',
  'indexedDB',
  'fetch',
  'XMLHttpRequest',
  'WebSocket',
  'alert',
  'confirm',
  'prompt',
  'open',
  'setTimeout',
  'setInterval',
  'requestAnimationFrame',
  'IntersectionObserver',
  'ResizeObserver',
  'MutationObserver',
  'Image',
  'DOMParser',
  'FileReader',
]

/**
 * What iOS 16.0 lacks although the type checker knows it. Newer language features do not compile,
 * and the build refuses a look-behind.
 */
const tooNew = [
  'MemberExpression[property.name=/^(canParse|checkVisibility|startViewTransition|(show|hide|toggle)Popover|adoptedStyleSheets|requestFullscreen|transferControlToOffscreen|createConicGradient|fetchPriority|wakeLock)$/]',
  'MemberExpression[object.name=/^(AbortSignal|URL|Response)$/][property.name=/^(any|parse|json)$/]',
  'NewExpression[callee.name=/^(OffscreenCanvas|CompressionStream|DecompressionStream|URLPattern)$/]',
]

export default tseslint.config(
  { ignores: ['dist', 'node_modules', 'test-results', 'playwright-report', '.journeys'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    languageOptions: {
      parserOptions: {
        projectService: { allowDefaultProject: ['eslint.*.js', 'scripts/*.mjs'] },
        extraFileExtensions: ['.vue'],
        parser: tseslint.parser,
      },
    },
  },
  {
    plugins: { 'simple-import-sort': importSort },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/prop-name-casing': ['warn', 'camelCase', { ignoreProps: ['DateTips'] }],
      'vue/attribute-hyphenation': ['warn', 'always', { ignore: ['DateTips', 'permissionID'] }],
      'vue/component-name-in-template-casing': [
        'error',
        'PascalCase',
        { registeredComponentsOnly: false },
      ],
      'vue/v-bind-style': ['error', 'shorthand', { sameNameShorthand: 'always' }],
      'simple-import-sort/imports': [
        'error',
        { groups: [['^node:', '^@?\\w', '^@/', '^\\.', '^\\u0000']] },
      ],
      'vue/block-lang': ['error', { script: { lang: 'ts' } }],
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/await-thenable': 'error',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/consistent-type-imports': 'error',
      'max-lines': ['warn', { max: 400, skipBlankLines: true }],
      eqeqeq: 'error',
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/runtime/**', 'src/**/*.test.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...phoneOnly.map((name) => ({
          name,
          message: 'The phone is reached through src/runtime/.',
        })),
      ],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        ...tooNew.map((selector) => ({ selector, message: 'iOS 16.0 lacks this.' })),
        {
          selector: 'ExpressionStatement > CallExpression[callee.name=leaveLater]',
          message:
            'Return it, or the form can be sent again while its toast shows. If it may be, use `void`.',
        },
      ],
    },
  },
  ...importRules,
  { files: ['**/*.{js,mjs}'], ...tseslint.configs.disableTypeChecked },
  prettier,
)
