import { ref } from 'vue'
import { isOk } from '@/api/request'
import { getCarDriver } from '@/api/socialSourceDriverApi'

/** The plate of the vehicle that the driver is on; it stays empty when the server names none. */
export function useCar() {
  const carNumber = ref('')

  async function ask(): Promise<boolean> {
    const reply = await getCarDriver().catch(() => undefined)
    if (!isOk(reply)) return false
    carNumber.value = reply?.data?.carNum ?? ''
    return true
  }
  let answer = ask()

  /** Waits for the plate, and asks again for one that did not come. False when there is no answer. */
  async function isKnown(): Promise<boolean> {
    if (await answer) return true
    answer = ask()
    return answer
  }

  return { carNumber, isKnown }
}
