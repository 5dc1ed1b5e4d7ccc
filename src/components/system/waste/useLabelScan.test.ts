import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openDialogs, showDialog } from '@/runtime/notices'
import { useLabelScan } from './useLabelScan'

test('labels that are read while the line is broken are sent once it is back', async () => {
  const sent: string[] = []
  let isOnline = false
  const request = vi.fn(async ([label]: { figureCode: string }[]) => {
    if (!isOnline) throw '网络异常'
    sent.push(label!.figureCode)
    return { code: 200 }
  })
  const { sweep, closeScan } = useLabelScan(request, () => ({ accepted: [], refused: [] }))
  async function hold(label: string) {
    for (let second = 0; second < 3; second++) {
      sweep(label)
      await flushPromises()
    }
  }
  await hold('A')
  await hold('B')
  isOnline = true
  await hold('A')
  expect(sent.sort()).toEqual(['A', 'B'])

  isOnline = false
  await hold('C')
  isOnline = true
  await closeScan()
  expect(sent).toEqual(['A', 'B', 'C'])

  // Behind a dialog the camera goes on.
  void showDialog({ text: '' })
  await hold('D')
  expect(sent).toHaveLength(3)
  openDialogs[0]!.answer({ confirm: true, cancel: false })
  await hold('D')
  expect(sent).toEqual(['A', 'B', 'C', 'D'])
})
