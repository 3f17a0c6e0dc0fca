import { useSafeTimeout } from 'qv-core/utilities/timers'
import { type FormEvent, useState } from 'react'

const NOTICE_TIME = 5000

export interface SmsVerificationProps {
  phone: string
  setPhone(phone: string): void
  /** Gives what went wrong, in words for the person. */
  sendCode(phone: string): Promise<string | undefined>
  /** Tells whether the code was right. What follows then is up to the caller. */
  checkCode(phone: string, code: string): Promise<boolean>
}

/** First the number, then the code that was sent to it. */
export function useSmsVerification({ phone, sendCode, checkCode }: SmsVerificationProps) {
  const [step, setStep] = useState<'authorization' | 'verify'>('authorization')
  const [code, setCode] = useState('')
  const [error, setError] = useState<string>()
  const [invalidCode, setInvalidCode] = useState(false)
  const [codeResentMsg, setCodeResentMsg] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const after = useSafeTimeout()

  async function send() {
    setError(undefined)
    const problem = await sendCode(phone)
    setError(problem)
    if (!problem) setStep('verify')
    return !problem
  }

  async function submit(event: FormEvent) {
    event.preventDefault()
    setIsBusy(true)
    if (step === 'authorization') await send()
    else setInvalidCode(!(await checkCode(phone, code)))
    setIsBusy(false)
  }

  async function resendCode() {
    if (!(await send())) return
    setInvalidCode(false)
    setCodeResentMsg(true)
    after(NOTICE_TIME, () => setCodeResentMsg(false))
  }

  function changePhone() {
    setStep('authorization')
    setError(undefined)
    setInvalidCode(false)
  }

  return { step, error, invalidCode, codeResentMsg, isBusy, setCode, setInvalidCode, submit, resendCode, changePhone }
}
