import { useCurrentUser } from 'qv-core/client/currentUser'
import { use } from 'react'
import { TOAST_POSITION_RESPONSIVE, ToastContext } from '../../../dsc/toast/ToastProvider'
import { canSharePhotos } from '../../account/childFeatures'
import { TAMBERLY_SFL_ICON, TamberlyToastFooter } from '../../questEdition/TamberlyToastFooter'

/** Calls `choose` if the user may share photos. Otherwise, tells them that they may not. */
export function usePhotoPermission() {
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const { showCustomToast } = use(ToastContext)
  return async (choose: () => void) => {
    if (currentUser && canSharePhotos(currentUser)) return choose()
    // The guardian may just have given the permission on another device.
    const user = await refetchCurrentUser().catch(() => currentUser)
    if (user && canSharePhotos(user)) return choose()
    const text = 'You do not have permission to upload photos!'
    showCustomToast(text, null, 5000, TOAST_POSITION_RESPONSIVE, TAMBERLY_SFL_ICON, <TamberlyToastFooter />)
  }
}
