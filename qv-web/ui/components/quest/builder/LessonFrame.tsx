import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { ArrowLeftIcon, PreferencesIcon } from '../../../dsc/icons'
import { NEWS_SETTING, ORDER_SETTING } from '../../card/edit/post/postSettings'
import { EditFields, permissionsOf } from '../../editing/EditFields'
import { useCardValues } from '../../editing/useCardValues'
import { FailureNote } from '../../generic/FailureNote'
import { useSavingOverlay } from '../../generic/useSavingOverlay'
import { useCarousel } from '../useCarousel'
import './formPages.css'
import './LessonFrame.css'
import { PostDestination } from './PostDestination'

const SETTINGS = [ORDER_SETTING, NEWS_SETTING]

/** Props of the forms that create or edit a course, a creation or a survey. */
export interface LessonFormProps {
  title: string
  buttonText: string
  submit(): void
  /** The card is being saved, or a file is being uploaded. */
  isSending: boolean
  /** Shown over the form while the card is being saved. */
  sendingText: string
  /** Why the last save failed. */
  failure?: string
  close(): void
  /** Where a new card will be posted. */
  chapterTitle?: string | null
}

interface LessonPage {
  title: string
  content: ReactNode
}

interface LessonFrameProps extends LessonFormProps {
  pages: LessonPage[]
  isReady?: boolean
  /** An extra page after the last one, for a detail that is open. */
  detail?: { content: ReactNode; close(): void }
}

/** The pages of a form side by side, with the settings to their left. */
export function LessonFrame({ pages, isReady = true, detail, ...props }: LessonFrameProps) {
  const { title, buttonText, submit, isSending, sendingText, failure, close, chapterTitle } = props
  const { t } = useTranslation()
  const hasSettings = permissionsOf(SETTINGS).some(useCardValues().getFeatureConstraintsForField)
  const first = hasSettings ? 1 : 0
  const last = first + pages.length - 1

  const [page, setPage] = useState(first)
  const { strip, shown, scrollTo } = useCarousel<HTMLDivElement>(page, (current) => {
    setPage(current)
    if (current <= last) detail?.close()
  })
  const showDetail = useEffectEvent(() => scrollTo(last + 1))
  const isOpen = Boolean(detail)
  useEffect(() => {
    if (isOpen) showDetail()
  }, [isOpen])

  useSavingOverlay(isSending, sendingText)

  const otherPage = shown === last ? first : last
  const contents = [...(hasSettings ? [<EditFields key="settings" fields={SETTINGS} />] : []), ...pages.map(({ content }) => content)]
  if (detail) contents.push(detail.content)

  // Enter in a field must not publish an unfinished card.
  return (
    <form className="form-of-pages lesson-form" onSubmit={(event) => event.preventDefault()}>
      <header>
        {shown !== first && (
          <IconButton label={t('common:global.verbs.back', 'Back')} onClick={() => scrollTo(shown > last ? last : first)}>
            <ArrowLeftIcon />
          </IconButton>
        )}
        <h2>{title}</h2>
        <Button variant="quiet" onClick={close}>
          {t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.cancel', 'Cancel')}
        </Button>
      </header>
      <div ref={strip} className="carousel form-pages lesson-form-pages">
        {contents.map((content, index) => (
          <section key={index} inert={index !== shown}>
            {content}
          </section>
        ))}
      </div>
      <footer>
        {failure && <FailureNote>{failure}</FailureNote>}
        {chapterTitle && (
          <p>
            <PostDestination title={chapterTitle} />
          </p>
        )}
        {hasSettings && (
          <IconButton label={t('common:global.settings', 'Settings')} onClick={() => scrollTo(shown === 0 ? first : 0)}>
            <PreferencesIcon />
          </IconButton>
        )}
        {pages.length > 1 && (
          <Button variant="secondary" onClick={() => scrollTo(otherPage)}>
            {pages[otherPage - first].title}
          </Button>
        )}
        <Button disabled={!isReady} loading={isSending} onClick={submit}>
          {buttonText}
        </Button>
      </footer>
    </form>
  )
}
