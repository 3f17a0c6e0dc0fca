import { type LoginReply, smsLogin } from 'qv-core/client/login'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { SmsVerification } from '../phone/SmsVerification'
import type { LogIn } from './useLogIn'

async function sendCode(phone: string) {
  const [status, reply] = (await smsLogin.sendCode(phone)) ?? []
  if (status === 200) return undefined
  if (!reply?.message) throw new Error('No code was sent')
  return reply.message
}

export function SmsLoginForm({ logIn }: { logIn: LogIn }) {
  const { t } = useTranslation()
  const [phone, setPhone] = useState('')
  async function checkCode(number: string, code: string) {
    let reply: LoginReply | undefined
    const isLoggedIn = await logIn(async () => {
      const response = await smsLogin.verifyCode({ phone: number, code })
      reply = response?.[1]
      return response
    })
    return isLoggedIn || reply?.code === 'WRONG_CODE' ? isLoggedIn : (reply?.message ?? false)
  }
  return (
    <SmsVerification
      phone={phone}
      setPhone={setPhone}
      sendCode={sendCode}
      hint={t('common:sms_login_hint', 'We only send codes to numbers that have an account.')}
      checkCode={checkCode}
    />
  )
}
