import { useCurrentUser } from 'qv-core/client/currentUser'
import { use } from 'react'
import { TOAST_POSITION_RESPONSIVE, ToastContext } from '../../../dsc/toast/ToastProvider'
import { canSharePhotos } from '../../account/childFeatures'
import { TAMBERLY_SFL_ICON, TamberlyToastFooter } from '../../questEdition/TamberlyToastFooter'

/** Runs what needs a picture of one's own, or says that this person may not share any. */
export function usePhotoPermission() {
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const { showCustomToast } = use(ToastContext)
  return async (choose: () => void) => {
    if (currentUser && canSharePhotos(currentUser)) return choose()
    // The guardian may have allowed it a moment ago, on another device.
    const user = await refetchCurrentUser().catch(() => currentUser)
    if (user && canSharePhotos(user)) return choose()
    const text = 'You do not have permission to upload photos!'
    showCustomToast(text, null, 5000, TOAST_POSITION_RESPONSIVE, TAMBERLY_SFL_ICON, <TamberlyToastFooter />)
  }
}
