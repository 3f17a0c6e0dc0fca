import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { CloseIcon } from '../../dsc/icons'
import './commerce.css'

interface ShopFrameProps {
  title: ReactNode
  /** Below the title. */
  intro?: ReactNode
  /** Without it the modal brings its own way out. */
  onClose?(): void
  /** Stays in sight while the rest scrolls. */
  footer?: ReactNode
  children?: ReactNode
}

/** What all screens of the shop have around them. */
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
