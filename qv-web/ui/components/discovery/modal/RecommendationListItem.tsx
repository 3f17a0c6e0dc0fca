import { useCurrentUser } from 'qv-core/client/currentUser'
import type { UserFragment } from 'qv-core/graphql/user/generated/fragments'
import { type ComponentType, type CSSProperties, createElement } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { LockIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { getDefaultCoverImage } from '../../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../../dsc/image/gradientBackground'
import { useModal } from '../../../dsc/overlay/useModal'
import type { ContentCard } from '../../card/contentCard'
import { useGroupActions } from '../../group/actions/useGroupActions'
import { type Group, isPublicGroup } from '../../group/group'
import { describeMatch } from '../../social/describeMatch'
import { MatchReasons } from '../../social/MatchReasons'
import { ProfileQuickView } from '../../social/screens'
import { useProfileHeaderActions } from '../../social/useProfileHeaderActions'
import { getMatchColor, type Match } from '../recommendations'
import { RecommendationCover } from './RecommendationCover'
import './RecommendationListItem.css'

type Kind<Source> = ComponentType<{ source: Source; match: Match['matchData'] }>

const KINDS = { User: PersonItem, Group: GroupItem, ContentCard: CardItem }

/** A recommendation with its match score, the reasons and an action. */
export const RecommendationListItem = ({ source, matchData }: Match) => (
  <article className="recommendation">{createElement(KINDS[source.__typename] as Kind<unknown>, { source, match: matchData })}</article>
)

function PersonItem({ source, match }: { source: UserFragment; match: Match['matchData'] }) {
  const { newModal } = useModal()
  const { getConnectActionText, handleConnectClick, userConnectLoading } = useProfileHeaderActions(source)
  const { full_name, picture } = source.profile ?? {}
  const action = getConnectActionText(source)
  const show = () => newModal(<ProfileQuickView user={source} />, { className: 'no-top-padding white-notch' })
  return (
    <>
      <button type="button" className="recommendation-cover recommendation-person" onClick={show}>
        <Avatar name={full_name} picture={picture} size={72} />
        <strong dir="auto">{full_name}</strong>
      </button>
      <MatchText match={match} />
      {action && (
        <Button variant="secondary" size="small" loading={userConnectLoading} onClick={() => handleConnectClick(source)}>
          {action}
        </Button>
      )}
    </>
  )
}

function GroupItem({ source, match }: { source: Group; match: Match['matchData'] }) {
  const { currentUser } = useCurrentUser()
  const { closeModal } = useModal()
  const { primaryActionAvailable, takeGroupActionForUser } = useGroupActions({ group: source })
  const { label, action } = primaryActionAvailable
  const { full_name, picture } = source.profile ?? {}
  const cover = source.shelf?.media?.icon || picture || getDefaultCoverImage(full_name)
  return (
    <>
      <Link
        to={`/g/${source._id}`}
        className="recommendation-cover recommendation-picture"
        style={getGradientBackgroundStyle(cover, 0.5, 0.5)}
        onClick={closeModal}
      >
        <strong dir="auto">{full_name}</strong>
        {!isPublicGroup(source) && (
          <span role="img" aria-label="Private group" title="Private group">
            <LockIcon size={16} />
          </span>
        )}
      </Link>
      <MatchText match={match} />
      {label && currentUser && (
        <Button variant="secondary" size="small" onClick={() => takeGroupActionForUser(currentUser._id, action)}>
          {label}
        </Button>
      )}
    </>
  )
}

function CardItem({ source, match }: { source: ContentCard; match: Match['matchData'] }) {
  const { closeModal } = useModal()
  return (
    <>
      <RecommendationCover card={source} />
      <MatchText match={match} />
      <ButtonLink variant="secondary" size="small" to={`/c/${source.url}`} onClick={closeModal}>
        View Card
      </ButtonLink>
    </>
  )
}

function MatchText({ match }: { match: Match['matchData'] }) {
  const { t } = useTranslation()
  const { percentage, reasons } = describeMatch(match)
  return (
    <div className="recommendation-match">
      <strong style={{ '--match-color': getMatchColor(match.precision ?? 0) } as CSSProperties}>{percentage}%</strong>
      {reasons.length > 0 && (
        <p>
          {t('common:imports.qvWeb.ui.components.discover.matched_for', 'Matched for')} <MatchReasons reasons={reasons} />
        </p>
      )}
    </div>
  )
}
