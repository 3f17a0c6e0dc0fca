import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { CloseIcon } from '../../dsc/icons'
import './ComposerFrame.css'

interface ComposerFrameProps {
  title: string
  /** The destination of the post. */
  subtitle?: ReactNode
  /** Shown beside the close button. */
  action?: ReactNode
  /** Leave it out if `action` closes the composer. */
  close?(): void
  children: ReactNode
}

/** The frame for writing posts and announcements. */
export function ComposerFrame({ title, subtitle, action, close, children }: ComposerFrameProps) {
  const { t } = useTranslation()
  return (
    <section className="composer">
      <header>
        <div>
          <h2>{title}</h2>
          {subtitle && <p>{subtitle}</p>}
        </div>
        {action}
        {close && (
          <IconButton label={t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.cancel', 'Cancel')} onClick={close}>
            <CloseIcon />
          </IconButton>
        )}
      </header>
      {children}
    </section>
  )
}
