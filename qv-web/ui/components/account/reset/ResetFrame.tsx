import type { FormEvent, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

interface ResetFrameProps {
  description: string
  notice: ReactNode
  onSubmit(): void
  children: ReactNode
}

/** The shared layout of both steps of a password reset. */
export function ResetFrame({ description, notice, onSubmit, children }: ResetFrameProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.login.loginForm' })

  function submit(event: FormEvent) {
    event.preventDefault()
    onSubmit()
  }
  return (
    <>
      <header>
        <h1>{t('reset_title', 'Reset your password')}</h1>
        <p>{description}</p>
      </header>
      {notice}
      <form onSubmit={submit} noValidate>
        {children}
      </form>
    </>
  )
}
