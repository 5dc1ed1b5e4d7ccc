import { computed, readonly, ref } from 'vue'
import { getPhoneCode } from '@/api/authApi'
import { isOk } from '@/api/request'
import { showToast } from '@/runtime/notices'
import { useTimers } from '@/runtime/timers'

/** Requests an SMS code and counts down 60 seconds; another request restarts the count. */
export function useSmsCode(
  phone: () => string,
  options: { refusesEmpty?: boolean; request?: typeof getPhoneCode } = {},
) {
  const timeNum = ref(60)
  const isSentCode = ref(false)
  const { every } = useTimers()
  let stopCount = () => {}

  function stop() {
    stopCount()
    isSentCode.value = false
    timeNum.value = 60
  }

  /** Resolves true when the code was sent. */
  async function send(): Promise<boolean> {
    if (options.refusesEmpty && !phone()) {
      showToast('手机号不能为空！')
      return false
    }
    stop()
    isSentCode.value = true
    stopCount = every(1000, () => {
      if (timeNum.value > 0) timeNum.value--
      else stop()
    })
    const reply = await (options.request ?? getPhoneCode)(phone()).catch(() => undefined)
    const isSent = isOk(reply)
    if (isSent) showToast('验证码发送成功！')
    return isSent
  }

  const label = computed(() => (isSentCode.value ? `${timeNum.value}S` : '获取验证码'))

  return { label, isCounting: readonly(isSentCode), send, stop }
}
