import type { Dispatch, SetStateAction } from 'react'
import { useTranslation } from 'react-i18next'
import { SPINNER_ANIMATION } from '../animation/drawings'
import { type AnimationDocument, LottieAnimation } from '../animation/LottieAnimation'
import { IconButton } from '../button/IconButton'
import { PencilIcon } from '../icons'
import { Picture } from '../image/Picture'
import './ImageUpload.css'
import { getImageUploadStatusText, type ImageUploadState } from './imageUploadState'
import { useImageUpload } from './useImageUpload'

interface ImageUploadProps {
  state: ImageUploadState
  setState: Dispatch<SetStateAction<ImageUploadState>>
  className?: string
  loaderSize?: number
  lottieData?: AnimationDocument
  /** Shows the progress as a percentage only. */
  small?: boolean
}

/** A picture that can be replaced. */
export function ImageUpload(props: ImageUploadProps) {
  const { state, setState, className = '', loaderSize = 175, lottieData = SPINNER_ANIMATION, small = false } = props
  const { t } = useTranslation()
  const chooseFile = useImageUpload(setState)
  return (
    <section className={`image-upload ${className}`}>
      {state.loading && (
        <section className="image-upload-status" role="status">
          <LottieAnimation lottieData={lottieData} width={loaderSize} height={loaderSize} customStyle={{ opacity: 1 }} />
          <span>{getImageUploadStatusText(state, t, small)}</span>
        </section>
      )}
      <Picture url={state.image} disableLink>
        {!state.loading && (
          <IconButton
            variant="on-picture"
            className="image-upload-button"
            label={t('common:imports.qvWeb.ui.components.content.imagePicker.upload_new_image', 'Upload New Image')}
            onClick={chooseFile}
          >
            <PencilIcon />
          </IconButton>
        )}
      </Picture>
    </section>
  )
}
