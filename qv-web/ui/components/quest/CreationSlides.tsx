import '@fontsource/mouse-memoirs/400.css'
import { withQuery } from 'qv-core/config/urls'
import { createRefsByName, useCurrentSection, useSections } from 'qv-core/utilities/sections'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { ArrowLeftIcon, ArrowRightIcon, CloseIcon } from '../../dsc/icons'
import { Picture } from '../../dsc/image/Picture'
import { ModalLoading } from '../../dsc/overlay/ModalLoading'
import { useModal } from '../../dsc/overlay/useModal'
import { DscButton } from '../../dsc/pager/DscButton'
import { TamberlyFrame } from '../questEdition/TamberlyFrame'
import { CourseSlide } from './CourseSlide'
import './CreationSlides.css'
import { isLevelCompleted } from './courseLevels'
import { getNotice } from './getNotice'
import './carousel.css'
import { getCreationImage } from './questState'
import { ResourceIcon } from './ResourceIcon'
import { LEVEL_REWARD } from './skillResources'
import { useCreation } from './useCreation'

interface CreationSlidesProps {
  cardUrl: string
  questId: string
  returnUrl?: string
  goBack?(): void
}

type LoadedCreation = ReturnType<typeof useCreation>

/** Introduces a creation: what it looks like now, and the next level of its course. */
export function CreationSlides({ cardUrl, questId, returnUrl, goBack }: CreationSlidesProps) {
  const { card, creation, courseState, error, retry } = useCreation({ url: cardUrl, questId })
  const navigate = useNavigate()
  const { closeModal } = useModal()
  const notice = getNotice(card)
  if (notice) return notice
  if (!card) return error ? <LoadFailure error={error} retry={retry} /> : <ModalLoading message="Building Worlds" />

  const course = card.creationItems?.course
  function openCourse(page?: string) {
    navigate(withQuery(`/course/${course?.url}`, { page, returnTo: returnUrl || '/home', creation: card?._id, quest: questId }))
    closeModal()
  }
  const Slides = creation?.isComplete ? FinishedCreation : GrowingCreation
  return (
    <div className="creation-slides">
      <div className="tamberly-frame-overlay-layer">
        <TamberlyFrame />
      </div>
      <Slides {...{ card, creation, courseState, openCourse, goBack }} />
    </div>
  )
}

interface SlidesProps {
  card: NonNullable<LoadedCreation['card']>
  creation: LoadedCreation['creation']
  courseState: LoadedCreation['courseState']
  openCourse(page?: string): void
  goBack?(): void
}

function FinishedCreation({ card, creation, courseState, openCourse, goBack }: SlidesProps) {
  return (
    <>
      <header>
        <h1>{card.title} Complete!</h1>
        <p>You built this creation and collected these</p>
        <p>Sky Forge Resources!</p>
      </header>
      <CreationSlide {...{ card, creation, courseState }} />
      <footer className="level-select">
        <DscButton type="medium" disabled={!card.creationItems?.course} onClick={() => openCourse()}>
          Review
        </DscButton>
        <CloseButton onClick={goBack} />
      </footer>
    </>
  )
}

function GrowingCreation({ card, creation, courseState, openCourse, goBack }: SlidesProps) {
  const [refs] = useState(() => createRefsByName<HTMLElement>(['creationSlide', 'courseSlide']))
  const { on, scrollTo } = useSections(refs)
  const { current } = useCurrentSection(on, scrollTo)
  const index = Math.max(0, (courseState?.level ?? 1) - 1)
  const course = card.creationItems?.course
  const level = course?.courseItems?.levels?.[index]
  const isCourse = current === 'courseSlide'
  return (
    <>
      <header>
        <h1>{card.title}</h1>
        {isCourse ? (
          <p className="creation-level-title">{level?.title}</p>
        ) : (
          <>
            <p>To build this creation, collect these</p>
            <p>Sky Forge Resources!</p>
          </>
        )}
      </header>
      <div className="carousel creation-slide-area">
        <section ref={refs.creationSlide} inert={isCourse}>
          <CreationSlide {...{ card, creation, courseState }} />
        </section>
        <section ref={refs.courseSlide} inert={!isCourse}>
          {course && level && <CourseSlide course={course} level={level} isShown={isCourse} />}
        </section>
      </div>
      <footer className="level-select">
        {isCourse && (
          <DscButton aria-label="Back" onClick={() => scrollTo.creationSlide()}>
            <ArrowLeftIcon strokeWidth={3} />
          </DscButton>
        )}
        {isCourse ? (
          // Page 0 is the course's overview, which comes before the first level.
          <DscButton type="medium" disabled={!level} onClick={() => openCourse(String(index === 0 ? 0 : index + 1))}>
            Start
          </DscButton>
        ) : (
          <DscButton type="medium" onClick={() => scrollTo.courseSlide()}>
            {card.creationItems?.levels?.[(creation?.level ?? 1) - 1]?.title || level?.title}
            <ArrowRightIcon strokeWidth={3} />
          </DscButton>
        )}
        <CloseButton onClick={goBack} />
      </footer>
    </>
  )
}

const CloseButton = ({ onClick }: { onClick?(): void }) => (
  <DscButton className="x-button" aria-label="Close" onClick={onClick}>
    <CloseIcon strokeWidth={3} />
  </DscButton>
)

/** The creation in its current state, below the rewards of its levels. */
function CreationSlide({ card, creation, courseState }: Pick<SlidesProps, 'card' | 'creation' | 'courseState'>) {
  return (
    <div className="creation-slide">
      <div className="creation-resources">
        {card.creationItems?.course?.courseItems?.levels?.map(
          ({ resource }, index) =>
            resource && <ResourceIcon key={index} type={resource} quantity={LEVEL_REWARD} checked={isLevelCompleted(index, courseState)} />,
        )}
      </div>
      <Picture url={getCreationImage(card, creation)} className="creation-picture" disableLink />
    </div>
  )
}
