import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { MediaCardUpdateForm } from './post/MediaCardUpdateForm'
import { useCardEdit } from './useCardEdit'

/** Roads are edited on their own page, to which this redirects. */
export default function RainbowRoadForm() {
  const { card, handleClose } = useCardEdit()
  const navigate = useNavigate()
  const openPage = useEffectEvent(() => {
    if (!card.url) return
    handleClose()
    navigate(`/r/${card.url}`)
  })
  useEffect(() => openPage(), [])
  return card.url ? null : <MediaCardUpdateForm />
}
