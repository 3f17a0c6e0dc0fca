import { useEffect, useEffectEvent } from 'react'
import { ModalLoading } from '../../dsc/overlay/ModalLoading'
import { useIsUploading } from '../../dsc/overlay/useCloseGuard'
import { useModal } from '../../dsc/overlay/useModal'

/** Covers a form while it is being saved. Not during a file upload, which may take long: then only the form's button waits. */
export function useSavingOverlay(isSending: boolean, message: string) {
  const { newModal } = useModal()
  const openCover = useEffectEvent(() => newModal(<ModalLoading message={message} />, { widen: true, addShadow: true }).close)
  const isUploading = useIsUploading()
  const isSaving = isSending && !isUploading
  // `openCover` returns the function that closes the cover again.
  useEffect(() => (isSaving ? openCover() : undefined), [isSaving])
}
