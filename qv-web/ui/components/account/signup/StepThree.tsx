import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CameraIcon } from '../../../dsc/icons'
import { getBackgroundImageSet } from '../../../dsc/image/backgroundImageSet'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import { FieldErrorMessage } from '../FieldErrorMessage'
import { StepHeader } from './StepHeader'
import type { StepProps } from './signupSteps'

const PICTURE_SIZE = 190

/** Asks for a profile picture. */
export function StepThree(step: StepProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.signup.stepThree' })
  const { state, errorMessage, change, setErrorMessage } = step.wizard
  const [progress, setProgress] = useState<number>()
  const { handleFileSelect, isLoading } = useFileUpload({
    options: { onProgress: ({ totalPercent }) => setProgress(totalPercent) },
    onUpload(url) {
      change({ profilePhoto: url })
      setErrorMessage('profilePhoto')
    },
    onError: ({ message }) => setErrorMessage('profilePhoto', message),
  })
  const [src, srcSet] = getBackgroundImageSet(state.profilePhoto, PICTURE_SIZE)
  const label = src ? t('photo_uploaded', 'Looks good! Select it to choose a different one.') : t('add_photo', 'Add a picture of yourself')
  return (
    <>
      <StepHeader {...step} />
      <div className="signup-photo">
        <button type="button" aria-label={label} onClick={handleFileSelect}>
          <ImageSetBackground src={src} srcSet={srcSet} className={`signup-photo-area ${src ? 'filled' : ''}`}>
            <CameraIcon size={40} />
          </ImageSetBackground>
        </button>
        {isLoading && progress !== undefined && <p role="status">{progress}%</p>}
        {errorMessage.profilePhoto && <FieldErrorMessage error={errorMessage.profilePhoto} />}
        <p>{label}</p>
      </div>
    </>
  )
}
