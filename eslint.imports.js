/** The other areas that an area may import. Keep this free of cycles; `checkAcyclic` enforces it. */
const mayUse = {
  account: [],
  approval: [],
  battery: ['ledger'],
  crm: [],
  driver: ['oil'],
  feedback: [],
  fleet: [],
  home: ['driver', 'market', 'socialSources', 'transport'],
  knowledge: [],
  ledger: [],
  market: [],
  oil: [],
  price: [],
  report: [],
  socialSources: ['driver'],
  socialStore: ['account', 'socialSources'],
  statistics: ['socialSources'],
  stockFlow: [],
  transport: [],
  warehouse: ['stockFlow'],
  waste: [],
}

function checkAcyclic(area, path = []) {
  if (path.includes(area)) throw new Error(`Areas form a cycle: ${[...path, area].join(' → ')}`)
  for (const used of mayUse[area]) checkAcyclic(used, [...path, area])
}
for (const area of Object.keys(mayUse)) checkAcyclic(area)

const noPages = { regex: '^@/pages/', message: 'Nothing imports a page.' }
const noAreas = { regex: '^@/components/system/', message: 'Shared code imports no area.' }
const noComponents = { regex: '^@/components/', message: 'This folder imports no component.' }
const noComposables = {
  regex: '^@/composables/',
  message: 'Composables use this folder, not the other way round.',
}
// A relative path out of the folder would slip past every other pattern.
const noParents = { regex: '^\\.\\./', message: 'Import from another folder with "@/".' }
const pure = {
  regex: '^@/(?!utils/)',
  allowTypeImports: true,
  message: 'Helpers in utils/ are pure.',
}

const restrict = (files, patterns, ignores = []) => ({
  files,
  ignores,
  rules: { 'no-restricted-imports': ['error', { patterns }] },
})
const restrictApp = (files, patterns, ignores) =>
  restrict(files, [noPages, noParents, ...patterns], ignores)

/** Later entries replace earlier ones for the files that both match. */
export default [
  restrictApp(['src/pages/**'], []),
  restrictApp(['src/components/**'], [noAreas]),
  ...Object.entries(mayUse).map(([area, others]) =>
    restrictApp(
      [`src/components/system/${area}/**`],
      [
        {
          regex: `^@/components/system/(?!(${[area, ...others].join('|')})/)`,
          message: `"${area}" may not use this area; see eslint.imports.js.`,
        },
      ],
    ),
  ),
  restrictApp(['src/composables/**'], [noComponents]),
  restrictApp(['src/{api,store,utils}/**'], [noComponents, noComposables]),
  restrictApp(
    ['src/utils/*.ts'],
    [pure],
    ['src/utils/{ranvo,common,getLocation,permission,watermark}{,.test}.ts'],
  ),
  restrictApp(
    ['src/runtime/**'],
    [{ regex: '^@/(?!runtime/)', message: 'The runtime knows nothing of the app.' }],
  ),
  restrict(
    ['server/standin/{core,records}/**'],
    [{ regex: '/areas/', message: 'Shared tables belong in records/.' }],
  ),
  restrict(
    ['server/standin/areas/**'],
    [{ regex: '^\\./|/areas/', message: 'Shared tables belong in records/.' }],
  ),
]
