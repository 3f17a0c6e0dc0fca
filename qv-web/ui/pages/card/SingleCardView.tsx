import { getSessionToken } from 'qv-core/client/sessionToken'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import { isEmptyCard } from 'qv-core/utilities/objects'
import { useTranslation } from 'react-i18next'
import { Navigate, useLocation } from 'react-router'
import { CardTitleLevel } from '../../components/card/CardTitle'
import { ContentCardView } from '../../components/card/ContentCardView'
import type { ContentCard } from '../../components/card/contentCard'
import { PrivateContentWall } from '../../components/card/PrivateContentWall'
import { NotFoundPage } from '../../components/generic/NotFoundPage'
import { ButtonLink } from '../../dsc/button/Button'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import './SingleCardView.css'

/** One card, or the reason why it isn't shown, over a darkened picture. */
export function SingleCardView({ card }: { card: ContentCard | null }) {
  const { t } = useTranslation()
  const picture = getDefaultCoverImage(card?.title || card?.body || 'missing')
  return (
    <div className="singlecard-page">
      <h1 className="out-of-sight">{t('common:post', 'Post')}</h1>
      <div className="singlecard-background" style={getGradientBackgroundStyle(picture, 0.35, 0.7)} />
      <CardTitleLevel value={2}>
        <CardOrNotice card={card} />
      </CardTitleLevel>
      {getSessionToken() === null && <VisitorButtons card={card} />}
    </div>
  )
}

function CardOrNotice({ card }: { card: ContentCard | null }) {
  const { t } = useTranslation()
  const { search } = useLocation()
  if (!card) {
    return (
      <div className="content-card-wrapper">
        <NotFoundPage
          customClass="missing-card-not-found"
          customStyle={{ display: 'block' }}
          instruction={t(
            'common:global.introContentErr.not_found.missing_card',
            'This post no longer exists, or the link to it is incomplete.',
          )}
        />
      </div>
    )
  }
  if (isEmptyCard(card)) return <PrivateContentWall card={card} />
  // A container has its own page, and a part of a post is shown with that post. If a container's page isn't known, the viewer has no
  // access.
  const { page, isContainer } = getCardFacts(card.type)
  const ownPage = card.reference?.href
  if (ownPage && !page && ownPage !== `/c/${card.url}`) return <Navigate replace to={ownPage + search} />
  if (isContainer) return <PrivateContentWall card={card} />
  const { library_settings, vote_settings } = card.reference?.chapterSource ?? {}
  return (
    <ContentCardView
      card={card}
      chapterSettings={library_settings}
      voteSettings={vote_settings}
      // Show the whole card, even if its chapter is displayed as a list.
      viewType="fullview"
      showReferenceHeader
    />
  )
}

/** Links to log in and to sign up. Both bring the visitor back to the card. */
function VisitorButtons({ card }: { card: ContentCard | null }) {
  const { t } = useTranslation()
  const returnTo = card ? `?returnTo=${encodeURIComponent(`/c/${card.url}`)}` : ''
  // Signing up with the group's code makes the visitor a member.
  const shortCode = card?.reference?.groupSource?.settings?.shortCode
  return (
    <div className="single-card-extra-buttons">
      <ButtonLink variant="secondary" to={`/login${returnTo}`}>
        {t('common:global.form.login', 'Log in')}
      </ButtonLink>
      <ButtonLink to={(shortCode ? `/signup-group/${encodeURIComponent(shortCode)}` : '/join') + returnTo}>
        {t('common:global.form.create_account', 'Create account')}
      </ButtonLink>
    </div>
  )
}
