import { expect, it } from 'vitest'
import { landingOf } from './systems'

it.each([
  ['GF', 1, 'refused'],
  ['GF', 5, 'refused'],
  ['GF', 0, 'chooser'],
  ['GF', 7, 'chooser'],
  ['HS', 5, 'batteries'],
  ['CF', 5, 'refused'],
  ['CF', 7, 'driver'],
  ['CF', 0, 'home'],
  [undefined, 4, 'home'],
] as const)('company type %s, system %i: %s', (companyType, system, destination) => {
  expect(landingOf(system, companyType)).toBe(destination)
})
