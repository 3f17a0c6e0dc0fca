import type { TFunction } from 'i18next'
import { compact } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { ButtonLink } from '../../../dsc/button/Button'
import { Avatar } from '../../../dsc/image/Avatar'
import { getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { useModal } from '../../../dsc/overlay/useModal'
import { CreationThumb } from '../../quest/CreationThumb'
import { formatAgeRange } from '../../quest/courseLevels'
import { CardTitle } from '../CardTitle'
import { CARD_COURSE, CARD_CREATION, CARD_RAINBOW_ROAD, CARD_SURVEY } from '../cardTypes'
import type { ContentCard } from '../contentCard'
import { CoverCard } from './CoverCard'
import { LongText } from './LongText'

interface Start {
  path: string
  label(t: TFunction): string
}

const begin = (t: TFunction) => t('common:global.verbs.begin', 'Begin')

/** The page that starts each type. Creations have none, as they are finished. */
const STARTS: Record<string, Start> = {
  [CARD_COURSE]: { path: '/course/', label: begin },
  [CARD_SURVEY]: { path: '/survey/', label: (t) => t('common:take_survey', 'Take Survey') },
  [CARD_RAINBOW_ROAD]: { path: '/quest/', label: begin },
}

function getLines({ type, description, courseItems }: ContentCard) {
  if (type !== CARD_COURSE) return compact([description])
  const { ageGroup, materials } = courseItems ?? {}
  return compact([ageGroup?.length && `Age ${formatAgeRange(ageGroup)}`, materials?.length && `Materials: ${materials.join(', ')}`])
}

/** A course, a survey, a road, or a creation made in a course. */
export default function LearningItem({ card }: { card: ContentCard }) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const start = STARTS[card.type ?? '']
  const icon = card.media?.icon || getDefaultThumbImage(card.title)
  const content = (
    <>
      <CardTitle>{card.title}</CardTitle>
      {getLines(card).map((line) => (
        <p key={line} dir="auto">
          <LongText text={line} maxLength={500}>
            {(shown) => shown}
          </LongText>
        </p>
      ))}
      {start && (
        <ButtonLink to={start.path + card.url} onClick={closeModal}>
          {start.label(t)}
        </ButtonLink>
      )}
    </>
  )
  // A creation is shown large, because it is the subject of its card.
  if (card.type === CARD_CREATION) {
    return (
      <>
        <CreationThumb foreground={card.media?.icon} background={card.media?.thumb} title={card.title} isWide hideTitle />
        <div className="cover-card-text">{content}</div>
      </>
    )
  }
  return (
    <CoverCard
      title={card.title}
      picture={card.media?.thumb}
      badge={<Avatar isPerson={false} size={64} name={card.title} picture={icon} />}
    >
      {content}
    </CoverCard>
  )
}
