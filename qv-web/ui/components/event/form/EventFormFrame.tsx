import { createRefsByName, useSections } from 'qv-core/utilities/sections'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { useBackStep } from '../../../dsc/overlay/backButton'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { HorizontalNavFooter } from '../../../dsc/pager/HorizontalNavFooter'
import { HorizontalNavHeader } from '../../../dsc/pager/HorizontalNavHeader'
import { FailureNote } from '../../generic/FailureNote'
import { useSavingOverlay } from '../../generic/useSavingOverlay'
import './EventFormFrame.css'

export interface EventFormSection {
  name: string
  content: ReactNode
  /** If false, the button to the next section is disabled and later sections are hidden. */
  isReady?: boolean
  /** Label of the button to the next section. */
  next?: string
}

interface EventFormFrameProps {
  title: string
  sections: EventFormSection[]
  /** Whether there are unsaved changes. */
  isChanged: boolean
  submit(): void
  isSaving: boolean
  /** Covers the form while it is being saved. */
  savingText: string
  /** Why the last save failed. */
  failure?: string
  initialStep?: string
  showSettings?(): void
  close(): void
}

/** The current section is the one in the middle of the viewport, however long it is. */
const MIDDLE = { rootMargin: '-50% 0px -50% 0px', threshold: 0 }

/** Scrolling has ended or was interrupted when there is no scroll event for this long, in ms. */
const SCROLL_END_DELAY = 200
/** The longest time that smooth scrolling takes to start, in ms. */
const SCROLL_START_DELAY = 1500

/**
 * The section to which the form is still scrolling, so that a quick second click continues from there. Interrupted scrolling is resumed,
 * unless the user scrolls.
 */
function useTargetSection(isOn: (index: number) => boolean, slideTo: (index: number) => void) {
  const [target, setTarget] = useState<number>()
  const hasArrived = useEffectEvent(isOn)
  const continueScrolling = useEffectEvent(slideTo)
  useEffect(() => {
    if (target === undefined) return
    const listeners = new AbortController()
    const options = { capture: true, passive: true, signal: listeners.signal }
    const end = () => setTarget(undefined)
    let timer: ReturnType<typeof setTimeout>
    // Not "scrollend", which is also sent when the next scroll interrupts this one.
    const waitForScrollEnd = () => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        // Scroll again even if the section is visible, because content above it may have grown.
        continueScrolling(target)
        if (hasArrived(target)) return end()
        timer = setTimeout(end, SCROLL_START_DELAY)
      }, SCROLL_END_DELAY)
    }
    waitForScrollEnd()
    document.addEventListener('scroll', waitForScrollEnd, options)
    document.addEventListener('wheel', end, options)
    document.addEventListener('touchmove', end, options)
    return () => {
      clearTimeout(timer)
      listeners.abort()
    }
  }, [target])
  return [target, setTarget] as const
}

/** The sections of an event's form on one page, each with a button that scrolls to the next. */
export function EventFormFrame(props: EventFormFrameProps) {
  const { title, sections, isChanged, submit, isSaving, savingText, failure, initialStep, showSettings, close } = props
  const { t } = useTranslation()
  const leave = useConfirmBeforeClosing(
    isChanged ? t('common:unsaved_changes', 'You have unsaved changes. Close without saving them?') : undefined,
  )
  useSavingOverlay(isSaving, savingText)
  const [refs] = useState(() => createRefsByName<HTMLElement>(sections.map(({ name }) => name)))
  const { on, scrollTo } = useSections(refs, MIDDLE)
  const slideTo = (index: number) => scrollTo[sections[index].name]()
  const [target, setTarget] = useTargetSection((index) => on[sections[index].name], slideTo)
  // The last section is never current before it is visible. Otherwise quick presses of "Next" could publish an event before its preview.
  const current =
    target === undefined
      ? Math.max(
          sections.findIndex(({ name }) => on[name]),
          0,
        )
      : Math.min(target, sections.length - 2)
  const firstIncomplete = sections.findIndex(({ isReady = true }) => !isReady)
  const visibleSections = firstIncomplete < 0 ? sections : sections.slice(0, firstIncomplete + 1)
  const isLast = current === sections.length - 1
  const { isReady = true, next } = sections[current]
  const show = (index: number) => {
    setTarget(index)
    slideTo(index)
  }

  const form = useRef<HTMLElement>(null)
  const [firstStep, setFirstStep] = useState(0)
  useBackStep(form, current > firstStep ? () => show(current - 1) : undefined)

  const showInitialStep = useEffectEvent(() => {
    const initialIndex = sections.findIndex(({ name }) => name === initialStep)
    // An incomplete section must be seen first, such as one with a session outside the event's days.
    const index = firstIncomplete < 0 ? initialIndex : Math.min(initialIndex, firstIncomplete)
    if (index <= 0) return
    setFirstStep(index)
    scrollTo[sections[index].name](false)
    // Keep scrolling to this section, because content above it may still load and push it down.
    setTarget(index)
  })
  useEffect(() => showInitialStep(), [])

  return (
    <article ref={form} className="event-form">
      <header>
        <h2>{title}</h2>
        <IconButton
          label={t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.cancel', 'Cancel')}
          onClick={leave ?? close}
        >
          <CloseIcon />
        </IconButton>
        <HorizontalNavHeader tag="div" currentPage={current} pages={sections.map(() => false)} showCurrentPage />
      </header>
      {visibleSections.map(({ name, content }) => (
        <section key={name} ref={refs[name]}>
          {content}
        </section>
      ))}
      <footer>
        {failure && <FailureNote>{failure}</FailureNote>}
        {!isReady && <p className="event-form-note">{t('common:fields_marked_*_are_required', 'Fields marked * are required')}</p>}
        <HorizontalNavFooter
          tag="div"
          currentPage={current}
          pages={sections}
          showForwardButton={false}
          goBack={() => show(current - 1)}
          showSettingsButton={Boolean(showSettings)}
          settingsAction={showSettings}
          buttonText={isLast ? t('common:publish', 'Publish') : (next ?? t('common:global.verbs.next', 'Next'))}
          canDoMainAction={isReady && !isSaving}
          mainAction={isLast ? submit : () => show(current + 1)}
        />
      </footer>
    </article>
  )
}
