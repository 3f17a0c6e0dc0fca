import '@fontsource/mouse-memoirs/400.css'
import type { ReactNode } from 'react'
import { IconButton } from '../../../dsc/button/IconButton'
import { useModal } from '../../../dsc/overlay/useModal'
import './AccountSettings.css'
import '../Sky.css'
import { FAT_ARROW_LEFT_ICON } from '../TamberlyLoader'

export interface AccountSettingsFrameProps {
  title: string
  /** By default, closes all modals. */
  onBack?(): void
  children: ReactNode
}

/** The frame of the guardian's settings. */
export default function AccountSettingsFrame({ title, onBack, children }: AccountSettingsFrameProps) {
  const { closeAllModals } = useModal()
  return (
    <div className="sky-page account-settings">
      <header>
        <IconButton label="Back" onClick={onBack ?? closeAllModals}>
          <img src={FAT_ARROW_LEFT_ICON} alt="" />
        </IconButton>
        <h1>{title}</h1>
      </header>
      <div className="settings-panel">{children}</div>
    </div>
  )
}
