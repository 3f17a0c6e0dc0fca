import { useEffect, useEffectEvent } from 'react'
import { ModalLoading } from '../../dsc/overlay/ModalLoading'
import { useIsUploading } from '../../dsc/overlay/useClosing'
import { useModal } from '../../dsc/overlay/useModal'

/** Covers a form while what was written there is on its way. For a file, which may take long, its own button waits. */
export function useSavingCover(isSending: boolean, message: string) {
  const { newModal } = useModal()
  const cover = useEffectEvent(() => newModal(<ModalLoading message={message} />, { widen: true, addShadow: true }).close)
  const isUploading = useIsUploading()
  const isSaving = isSending && !isUploading
  useEffect(() => (isSaving ? cover() : undefined), [isSaving])
}
