import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from 'react-i18next'
import { SPINNER_ANIMATION } from '../../../dsc/animation/drawings'
import { LottieAnimation } from '../../../dsc/animation/LottieAnimation'
import { Button } from '../../../dsc/button/Button'
import { CloseIcon, ImageIcon, PencilIcon, PlusIcon } from '../../../dsc/icons'
import { Picture } from '../../../dsc/image/Picture'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { getImageUploadStatusText, type ImageUploadState } from '../../../dsc/upload/imageUploadState'
import { useImageUpload } from '../../../dsc/upload/useImageUpload'
import { Prompt, type QuestionInputProps } from './QuestionFrame'
import { type ImageOrTextAnswer, NOTHING_CHOSEN } from './questions'
import { SurveyQuestionLongAnswer } from './textInputs'
import { usePhotoPermission } from './usePhotoPermission'

export function SurveyQuestionImage({ state, setState, question, className = '', disabled }: QuestionInputProps<string>) {
  const { t } = useTranslation()
  const askForPhotos = usePhotoPermission()
  // During its upload, the picture is shown from the device. Only its final URL is an answer.
  const [upload, setUpload] = useState<ImageUploadState>()
  const choose = useImageUpload(
    (next) => setUpload((previous) => (typeof next === 'function' ? next(previous ?? { image: state }) : next)),
    setState,
  )
  const uploading = upload?.loading && upload
  const image = uploading ? uploading.image : state
  return (
    <section className={`survey-question survey-question-image ${className}`.trimEnd()}>
      {image ? (
        <>
          <div className="survey-photo">
            <Picture url={image} disableLink />
            {uploading && (
              <div className="survey-photo-status" role="status">
                <LottieAnimation lottieData={SPINNER_ANIMATION} width="175" height="175" customStyle={{ opacity: 1 }} />
                <span>{getImageUploadStatusText(uploading, t)}</span>
              </div>
            )}
            <button
              type="button"
              className="remove-photo"
              aria-label={t('common:global.verbs.remove', 'Remove')}
              disabled={disabled || uploading !== undefined}
              onClick={() => setState('')}
            >
              <CloseIcon />
            </button>
          </div>
          {!uploading && <p className="survey-praise">Looks Great!</p>}
        </>
      ) : (
        <>
          <button
            type="button"
            className="upload-photo"
            aria-label={t('common:imports.qvWeb.ui.components.content.imagePicker.upload_new_image', 'Upload New Image')}
            disabled={disabled}
            onClick={() => askForPhotos(choose)}
          >
            <PlusIcon strokeWidth={8} />
          </button>
          <Prompt question={question} />
        </>
      )}
    </section>
  )
}

export function SurveyQuestionImageOrText({ state, setState, ...input }: QuestionInputProps<ImageOrTextAnswer>) {
  const { question, className = '', disabled } = input
  const { t } = useTranslation('common', { keyPrefix: 'quest' })
  const askForPhotos = usePhotoPermission()
  const isUploading = useIsUploading()
  const { type, value, earlier } = state
  const container = useRef<HTMLElement>(null)
  /** The clicked button disappears, so the focus moves to the first control of the new input. */
  function choose(answer: ImageOrTextAnswer) {
    flushSync(() => setState(answer))
    container.current?.querySelector<HTMLElement>('textarea, button')?.focus()
  }
  if (type) {
    return (
      <section ref={container} className="survey-chosen-way">
        {type === 'text' ? (
          <SurveyQuestionLongAnswer {...input} state={value} setState={(text) => setState({ type, value: text, earlier })} />
        ) : (
          <SurveyQuestionImage
            {...input}
            state={value}
            setState={(url) => setState({ ...(url || !value ? { type, value: url } : NOTHING_CHOSEN), earlier })}
          />
        )}
        {!disabled && !isUploading && (
          <Button variant="quiet" onClick={() => choose({ ...NOTHING_CHOSEN, earlier: { ...earlier, [type]: value } })}>
            {t('answer_otherwise', 'Answer another way')}
          </Button>
        )}
      </section>
    )
  }
  return (
    <section ref={container} className={`survey-question survey-question-image-or-text ${className}`.trimEnd()}>
      <div>
        <button
          type="button"
          disabled={disabled}
          onClick={() => askForPhotos(() => choose({ type: 'image', value: earlier?.image ?? '', earlier }))}
        >
          <ImageIcon size={40} />
          {t('answer_with_picture', 'A picture')}
        </button>
        <button type="button" disabled={disabled} onClick={() => choose({ type: 'text', value: earlier?.text ?? '', earlier })}>
          <PencilIcon size={40} />
          {t('answer_with_words', 'In words')}
        </button>
      </div>
      <Prompt question={question} />
    </section>
  )
}
