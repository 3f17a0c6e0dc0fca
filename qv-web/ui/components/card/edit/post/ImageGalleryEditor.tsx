import { ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { useState } from 'react'
import { LoaderBar } from '../../../../dsc/feedback/LoaderBar'
import { useIsUploading } from '../../../../dsc/overlay/useCloseGuard'
import { useFilePicker } from '../../../../dsc/upload/useFilePicker'
import { useCardValues } from '../../../editing/useCardValues'
import { ImageSlider } from '../../bodies/ImageSlider'
import { ALIAS_IMAGE, ALIAS_SQUARE_IMAGE, CARD_IMAGE_SQUARE } from '../../cardTypes'
import { ImageGrid } from '../../ImageGrid'
import type { CardEditState } from '../cardEditState'

interface Image {
  url: string
}

/** The selected pictures in order. A post with a single picture stores it as the thumbnail. */
function getChosen({ aliases, mediaThumb }: CardEditState): Image[] {
  const listed = (aliases ?? []).flatMap(({ url }) => (url ? [{ url }] : []))
  return listed.length > 0 || !mediaThumb ? listed : [{ url: mediaThumb }]
}

/** Uploads pictures to a post and selects those that it shows. */
export function ImageGalleryEditor() {
  const { type, state, handleUpdateState } = useCardValues()
  const openPicker = useFilePicker()
  const isUploading = useIsUploading()
  const chosen = getChosen(state)
  const [images, setImages] = useState(chosen)
  const isSquare = type === CARD_IMAGE_SQUARE

  const choose = (change: (chosen: Image[]) => Image[]) =>
    handleUpdateState((previous) => ({
      aliases: change(getChosen(previous)).map(({ url }) => ({
        url,
        title: null,
        thumb: '',
        type: isSquare ? ALIAS_SQUARE_IMAGE : ALIAS_IMAGE,
      })),
    }))

  /** The last selected picture can't be deselected. */
  function toggle(image: Image) {
    const others = chosen.filter(({ url }) => url !== image.url)
    const isChosen = others.length < chosen.length
    if (!isChosen || others.length > 0) choose(() => (isChosen ? others : [...chosen, image]))
  }

  const upload = () =>
    openPicker({
      accept: ACCEPTED_IMAGE_TYPES,
      maxFiles: isSquare ? 10 : Infinity,
      transformations: isSquare ? { crop: { aspectRatio: 1 } } : undefined,
      onUploadDone({ filesUploaded }) {
        const added = filesUploaded.map(({ url }) => ({ url }))
        setImages((previous) => [...previous, ...added])
        choose((previous) => [...previous, ...added])
      },
    })

  return (
    <>
      <LoaderBar isLoading={isUploading} />
      {chosen.length > 0 && <ImageSlider images={chosen} disableExternalLink />}
      <ImageGrid images={images} imagesSelected={chosen} handleImgToggle={toggle} handleOpeningPicker={upload} />
    </>
  )
}
