import { logger } from 'qv-core/services/logger'
import { useSafeTimeout } from 'qv-core/utilities/timers'
import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { forgetSentCode, phoneWithSentCode, rememberSentCode } from './sentCode'

const log = logger('SmsVerification')

const NOT_SENT = "Sorry we weren't able to send you an access code at this time. Please try again soon."
const NOT_CHECKED = 'There was an error on our end. Please try again later'
const NOTICE_TIME = 5000

export interface SmsVerificationProps {
  phone: string
  setPhone(phone: string): void
  /** Returns an error message if no code was sent. */
  sendCode(phone: string): Promise<string | undefined>
  /**
   * Returns whether the code was correct, or another error message, which is empty if the user has cancelled. Also does what the code is
   * needed for, such as logging in.
   */
  checkCode(phone: string, code: string): Promise<boolean | string>
  /** Shown above the code's input fields. */
  hint?: string
}

/** Asks for the phone number first, then for the code that was sent to it. */
export function useSmsVerification({ phone, setPhone, sendCode, checkCode }: SmsVerificationProps) {
  const [restoredPhone] = useState(phoneWithSentCode)
  const [step, setStep] = useState<'phone' | 'code'>(restoredPhone ? 'code' : 'phone')
  const [code, setCode] = useState('')
  const [codesSent, setCodesSent] = useState(0)
  const [error, setError] = useState<string>()
  const [invalidCode, setInvalidCode] = useState(false)
  const [showsResentNotice, setShowsResentNotice] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const schedule = useSafeTimeout()

  const restore = useEffectEvent(() => restoredPhone && restoredPhone !== phone && setPhone(restoredPhone))
  useEffect(() => void restore(), [])

  /** Sets `isBusy` during the call, and shows `failure` in the form if it throws. */
  async function run<Result>(call: () => Promise<Result>, failure: string) {
    setError(undefined)
    setIsBusy(true)
    try {
      return await call()
    } catch (cause) {
      log.error(failure, cause)
      setError(failure)
    } finally {
      setIsBusy(false)
    }
  }

  const send = () =>
    run(async () => {
      const problem = await sendCode(phone)
      setError(problem)
      if (problem) return false
      setCodesSent((count) => count + 1)
      setStep('code')
      rememberSentCode(phone)
      return true
    }, NOT_SENT)

  const check = () =>
    run(async () => {
      const result = await checkCode(phone, code)
      if (result === true) forgetSentCode()
      setInvalidCode(result === false)
      if (typeof result !== 'string') return
      setError(result)
      // Empties the fields: another code is needed now.
      if (result) setCodesSent((count) => count + 1)
    }, NOT_CHECKED)

  function submit(event: FormEvent) {
    event.preventDefault()
    if (step === 'phone') send()
    else check()
  }

  async function resendCode() {
    if (!(await send())) return
    setInvalidCode(false)
    setShowsResentNotice(true)
    schedule(NOTICE_TIME, () => setShowsResentNotice(false))
  }

  function changePhone() {
    setStep('phone')
    forgetSentCode()
    setError(undefined)
    setInvalidCode(false)
  }

  return { step, codesSent, error, invalidCode, showsResentNotice, isBusy, setCode, setInvalidCode, submit, resendCode, changePhone }
}
