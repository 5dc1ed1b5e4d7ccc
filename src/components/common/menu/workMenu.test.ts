import { expect, test } from 'vitest'
import type { RoleMenuItem } from '@/api/account/userMenuApi'
import { menuGroups, workMenu } from './workMenu'

const tiles = (count: number, from = 1): RoleMenuItem[] =>
  Array.from({ length: count }, (_, at) => ({ menuName: String(from + at) }))
const tab = (menuKey: string, children: RoleMenuItem[]) => ({ menuName: '', menuKey, children })
const names = (menus: RoleMenuItem[]) => menus.map((menu) => menu.menuName).join()

test.each([
  [11, false, 11],
  [12, false, 12],
  [13, false, 11],
  [20, true, 20],
])('%i entries, all wanted %s: %i tiles', (count, isOpen, shown) => {
  expect(workMenu([tab('work', tiles(count))], isOpen)).toHaveLength(shown)
})

test('groups are flattened in place, and the home tab is used without a work tab', () => {
  const group = { menuName: 'group', children: tiles(2, 2) }
  const entries = [...tiles(1), group, ...tiles(1, 4)]
  expect(names(workMenu([tab('index', tiles(1, 9)), tab('work', entries)]))).toBe('1,2,3,4')
  expect(names(workMenu([tab('mine', tiles(3)), tab('index', entries)]))).toBe('1,2,3,4')
  expect(workMenu([tab('mine', tiles(3))])).toEqual([])
})

test('groups all menus, with ungrouped ones first', () => {
  const group = { menuName: 'group', children: tiles(2, 2) }
  const groups = menuGroups([tab('work', [group, ...tiles(1), { ...group, menuName: 'other' }])])
  expect(groups.map((one) => `${one.menuName}:${names(one.children)}`)).toEqual([
    '常用菜单:1',
    'group:2,3',
    'other:2,3',
  ])
  expect(menuGroups([tab('work', [group])])).toHaveLength(1)
  expect(menuGroups([])).toEqual([])
})
