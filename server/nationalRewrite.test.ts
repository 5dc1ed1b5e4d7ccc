import { expect, test } from 'vitest'
import { injectScript, scriptPath, swapOrigin } from './nationalRewrite'

test.each([
  ['"https://n.example/a"', '"http://relay:1/a"'],
  ['https://n.example:443/a http://N.example', 'http://relay:1/a http://relay:1'],
  ['"https:\\/\\/n.example\\/a"', '"http:\\/\\/relay:1\\/a"'],
  ['url(//n.example/a)', 'url(//relay:1/a)'],
  ['https://n.example.org https://n.example:4430 https://nxexample', undefined],
])('swaps the origin in %s', (text, swapped) => {
  expect(swapOrigin(text, 'https://n.example', 'http://relay:1')).toBe(swapped ?? text)
})

test.each([
  '<!DOCTYPE html>\n<!-- <head> --><HTML lang="zh"><head id="a">|<script>',
  '\xef\xbb\xbf<!doctype html>|<meta charset="utf-8"><header>',
  '|<p>a</p>',
  '{"countryPlanNo":"GJ1"}',
])('injects the script at the bar in %j', (marked) => {
  const script = `<script src="${scriptPath}"></script>`
  expect(injectScript(marked.replace('|', ''))).toBe(marked.replace('|', script))
})
