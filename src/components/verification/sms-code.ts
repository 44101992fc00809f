import { onUnmounted, ref } from 'vue'
import { showToast } from '@/platform/feedback'
import { dispatch } from '@/store'

interface SmsRequest {
  phone: string | number
  scene: 'code_login' | 'code_register' | 'code_change'
  captchaKey?: string
  captchaCode?: string
}

const WAIT = 60_000

/** Sends SMS codes; after each one the user has to wait for a minute. */
export function useSmsCode() {
  /** Seconds until another code may be sent. */
  const times = ref(0)
  let countdown: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(countdown)
  onUnmounted(stop)

  function wait(): void {
    stop()
    // Looks at the clock: the phone stops timers while the user reads the code in another app.
    const end = performance.now() + WAIT
    times.value = WAIT / 1000
    countdown = setInterval(() => {
      times.value = Math.max(0, Math.round((end - performance.now()) / 1000))
      if (!times.value) stop()
    }, 1000)
  }

  /** Answers with the key that goes with the code, and with nothing when none was sent. */
  async function send(request: SmsRequest): Promise<string | undefined> {
    if (times.value) return undefined
    if (!request.phone) {
      showToast('请输入您的手机号')
      return undefined
    }
    const reply = await dispatch('getVerifyCode', { ...request })
    if (reply?.code !== 0) return undefined
    wait()
    return reply.data.sms_code_key
  }

  return { times, send }
}
