import { use } from 'react'
import { Button } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { CloseIcon } from '../../dsc/icons'
import { ToastContext } from '../../dsc/toast/ToastProvider'
import './TamberlyToastFooter.css'
import { useClassCodeDoor } from './account/useClassCodeDoor'

/** The icon of the quest edition's toasts. */
export const TAMBERLY_SFL_ICON = '/images/tamberly/toast.svg'

interface TamberlyToastFooterProps {
  showVerify?: boolean
  /** When the user goes to the sign-up, also closes all other modals. */
  shouldCloseModal?: boolean
}

export function TamberlyToastFooter({ showVerify, shouldCloseModal }: TamberlyToastFooterProps) {
  const { hideToast } = use(ToastContext)
  const openClassCodeDoor = useClassCodeDoor({ shouldCloseModal })
  return (
    <div className="tamberly-toast-footer">
      {showVerify && <Button onClick={openClassCodeDoor}>Create Account</Button>}
      <IconButton label="Close" onClick={hideToast}>
        <CloseIcon />
      </IconButton>
    </div>
  )
}
