import { computed, reactive, ref } from 'vue'
import { type LoginForm, smslogin } from '@/api/authApi'
import { markReported } from '@/api/failures'
import { isOk } from '@/api/request'
import { appConfig } from '@/appConfig'
import { useFields } from '@/composables/useFields'
import { useSmsCode } from '@/composables/useSmsCode'
import { useSubmit } from '@/composables/useSubmit'
import { readCredential, writeCredential } from '@/runtime/credentials'
import { showLoading } from '@/runtime/notices'
import { onPageShow } from '@/runtime/pages'
import { removeToken } from '@/store/authStorage'
import { appStore } from '@/store/user'

/**
 * Logging in by password or SMS code, with remembered credentials and the reset of a password.
 * `enter` runs in the new session, loads what it needs and returns true when it leaves the page.
 */
export function useLogIn(enter: () => Promise<unknown>) {
  // Showing a log-in page ends the current session.
  onPageShow(() => {
    removeToken()
    appStore.SET_TOKEN('')
  })

  const isCode = ref(false)
  const isSavePassword = ref(false)
  const isChangePassword = ref(false)
  const showPassword = ref(false)
  const resetPhone = ref('')

  const loginForm = reactive<LoginForm>({
    tenantId: '',
    code: '',
    uuid: '',
    username: '',
    password: '',
    phonenumber: '',
    smsCode: '',
    rememberMe: false,
    clientId: appConfig.appClientId,
    grantType: 'password',
  })

  const smsCode = useSmsCode(() =>
    isChangePassword.value ? resetPhone.value : loginForm.phonenumber,
  )

  void readCredential<{ username: string; password: string }>('loginForm').then((remembered) => {
    if (!remembered?.username || loginForm.username || loginForm.password) return
    Object.assign(loginForm, remembered)
    isSavePassword.value = true
  })

  function changeLogin(toCode: boolean) {
    if (isCode.value === toCode) return
    isCode.value = toCode
    loginForm.grantType = toCode ? 'sms' : 'password'
    smsCode.stop()
  }

  function showReset(isShown: boolean) {
    isChangePassword.value = isShown
    showPassword.value = false
  }

  const phone = computed({
    get: () => (isCode.value ? loginForm.phonenumber : loginForm.username),
    set: (value) => (loginForm[isCode.value ? 'phonenumber' : 'username'] = value),
  })

  function missing(): string | undefined {
    if (isCode.value) {
      if (!loginForm.phonenumber) return '请输入手机号'
      if (!loginForm.smsCode) return '请输入手机验证码'
    } else {
      if (!loginForm.username) return '请输入您的账号'
      if (!loginForm.password) return '请输入您的密码'
    }
    return undefined
  }

  /** Returns false and shows a toast when a field is empty. */
  function isComplete(): boolean {
    return fields.check(missing, { icon: 'error' })
  }

  const fields = useFields()
  const { submit: logIn, isBusy } = useSubmit(async () => {
    const close = showLoading('登录中，请耐心等待...')
    try {
      await (isCode.value ? logInBySms() : logInByPassword())
      return await enter()
    } finally {
      close()
    }
  })

  async function logInByPassword() {
    const { username, password } = loginForm
    await appStore.Login(loginForm)
    const isKept = isSavePassword.value
    await writeCredential(
      'loginForm',
      isKept ? { username, password } : { username: '', password: '' },
    )
  }

  async function logInBySms() {
    const reply = await smslogin(loginForm)
    if (!isOk(reply) || !reply.data?.access_token) throw markReported(new Error('log-in refused'))
    appStore.openSession(reply.data, loginForm.phonenumber)
  }

  return {
    isCode,
    isSavePassword,
    isChangePassword,
    showPassword,
    resetPhone,
    loginForm,
    smsCode,
    phone,
    changeLogin,
    showReset,
    isComplete,
    logIn,
    isBusy,
  }
}
