import { expect, test } from 'vitest'
import type { ListedWaste } from '@/api/knowledge/wasteListApi'
import { searchWastes } from './wasteSearch'

const wastes = [
  { aliasName: '废矿物油', code: '900-214-08' },
  { aliasName: '废液压油', code: '900-218-08' },
  { aliasName: '废酸', code: '900-300-34' },
] as ListedWaste[]

test.each([
  ['油', ['900-214-08', '900-218-08']],
  ['废矿物油 ', ['900-214-08']],
  ['900-21', ['900-214-08', '900-218-08']],
  ['油8', []],
  ['.', []],
  ['', []],
])('"%s" finds %j', (keyword, codes) => {
  expect(searchWastes(wastes, keyword).map((one) => one.code)).toEqual(codes)
})
