/*
 * Serves reference data: a tree of policy texts, and waste lists and filter values drawn from the
 * catalogue. The routes only read, and their answers do not depend on the user. Details that the
 * catalogue entries may lack are filled in from ownWastes for the full waste list.
 */
import type { PolicyNode } from '../../../src/api/knowledge/policyKnowledgeApi'
import type { Api } from '../core/api'
import { filter, pick, Reply } from '../core/engine'
import { catalogue } from '../records/catalogue'
import { type OwnWaste, ownWastes } from '../records/producers'

/**
 * Paragraphs are inserted as raw markup, so inline bold in a text survives; a literal angle
 * bracket would have to be escaped by hand.
 */
const text = (name: string, ...paragraphs: string[]): PolicyNode => ({
  name,
  details: paragraphs.map((one) => `<p>${one}</p>`).join(''),
})

/**
 * A node may have children, details or just a name, and leaves occur at different depths, even at
 * the top level. Code that walks the tree has to accept each of these.
 */
const policies: PolicyNode[] = [
  {
    name: '法律法规',
    childList: [
      text(
        '固体废物污染环境防治法',
        '产生、收集、贮存、运输、利用、处置固体废物的单位和个人，应当采取措施，防止或者减少固体废物对环境的污染，对所造成的环境污染依法承担责任。',
        '<b>危险废物</b>的容器和包装物以及收集、贮存、运输、利用、处置危险废物的设施、场所，应当按照规定设置危险废物识别标志。',
      ),
      text('危险废物转移管理办法', '转移危险废物的，应当执行危险废物转移联单制度。'),
      {
        name: '地方规定',
        childList: [
          text('废铅蓄电池集中收集和跨区域转运', '收集网点贮存时间不超过90天，重量不超过3吨。'),
          { name: '机动车维修行业危险废物管理指南' },
        ],
      },
    ],
  },
  {
    name: '标准规范',
    childList: [
      text('危险废物贮存污染控制标准', '贮存设施应防风、防晒、防雨、防漏、防渗、防腐。'),
      text(
        '危险废物识别标志设置技术规范',
        '标签应包含废物名称、类别、代码、形态、危险特性、数字识别码等。',
      ),
    ],
  },
  text('常用政策解读', '年产生量10吨以下且未纳入环境监管重点单位的，可实行登记管理。'),
]

export default function knowledgeArea(api: Api): void {
  // A Set keeps the order of first occurrence, so the values come in catalogue order without
  // repeats.
  const different = (field: 'typeName' | 'source') => [
    ...new Set(catalogue.map((one) => one[field])),
  ]

  api.get('/biz/app/know/getPolicyRegulationList', () => policies)
  api.get('/biz/wasteType/list', () => different('typeName').map((typeName) => ({ typeName })))
  api.get('/system/categoryIndustry/allList', () => different('source').map((name) => ({ name })))
  api.get(
    '/biz/app/know/getKnHazardousWasteList',
    ({ query }) =>
      new Reply({
        data: { wasteList: filter(catalogue, query, { typeName: 'is', source: 'is' }) },
        explain: '危险特性：腐蚀性（C）、毒性（T）、易燃性（I）、反应性（R）和感染性（In）。',
      }),
  )
  api.get('/biz/waste/list', () => {
    // The first own waste with this id is used, whichever company it belongs to, and pick receives
    // undefined when there is none. The catalogue entry is spread later and wins on shared names.
    const rows = catalogue.map((entry) => ({
      ...pick<OwnWaste, keyof OwnWaste>(
        ownWastes.find((one) => one.wasteId === entry.id),
        ['pattern', 'mainComponents', 'harmfulComponents', 'emergencyMeasure'],
      ),
      ...entry,
      wasteCode: entry.code,
    }))
    // The list is not paged, so total is simply its full length.
    return new Reply({ rows, total: rows.length })
  })
}
