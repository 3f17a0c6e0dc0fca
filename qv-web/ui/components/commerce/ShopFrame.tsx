import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { CloseIcon } from '../../dsc/icons'
import './commerce.css'

interface ShopFrameProps {
  title: ReactNode
  /** Shown below the title. */
  intro?: ReactNode
  /** Leave it out if the modal has its own close button. */
  onClose?(): void
  /** Stays visible while the content scrolls. */
  footer?: ReactNode
  children?: ReactNode
}

/** The layout of all screens of the shop. */
export function ShopFrame({ title, intro, onClose, footer, children }: ShopFrameProps) {
  const { t } = useTranslation()
  return (
    <article className="shop">
      <header>
        <h2>{title}</h2>
        {onClose && (
          <IconButton label={t('common:close', 'Close')} onClick={onClose}>
            <CloseIcon />
          </IconButton>
        )}
        {intro && <p>{intro}</p>}
      </header>
      {children}
      {footer && <footer>{footer}</footer>}
    </article>
  )
}
