import { expect, test } from 'vitest'
import { useLatest } from './useLatest'

test('only the newest request resolves or fails', async () => {
  const settle: ((isGood: boolean) => void)[] = []
  const fetchLatest = useLatest(
    (name: string) =>
      new Promise<string>((resolve, reject) => {
        settle.push((isGood) => (isGood ? resolve(name) : reject(new Error(name))))
      }),
  )
  const [first, second, third] = [fetchLatest('a'), fetchLatest('b'), fetchLatest('c')]
  settle[2]!(true)
  settle[0]!(true)
  settle[1]!(false)
  await expect(Promise.all([first, second, third])).resolves.toEqual([undefined, undefined, 'c'])
  const failing = fetchLatest('d')
  settle[3]!(false)
  await expect(failing).rejects.toThrow('d')
})
