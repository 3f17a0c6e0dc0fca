import { ReferenceType } from 'qv-core/graphql/generated/schemaTypes'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { Fragment } from 'react'
import { useTranslation } from 'react-i18next'
import { CommunityLink } from '../../dsc/link/CommunityLink'
import { useDrawer } from '../sidebar/useDrawer'
import type { ContentCard } from './contentCard'
import './ReferenceHeader.css'
import { getDisplayReferenceTypes, getReferenceLine, getReferenceLink, isReferenceTypeShown, PERSONAL_SHELF } from './cardReference'

interface ReferenceHeaderProps {
  source: ContentCard
  showFullReference?: boolean
}

/** Shows where a card was posted: "Spring clean-up in River Commons", or "River Commons • Events". */
export function ReferenceHeader({ source, showFullReference }: ReferenceHeaderProps) {
  const { t } = useTranslation()
  const { closeDrawer } = useDrawer()
  const { reference, author } = source
  const types = getDisplayReferenceTypes(source, showFullReference)
  const items = getReferenceLine(t, source, types)
  if (!reference || !types || reference.shelfSource?.url === PERSONAL_SHELF) return null
  const isPrompted = isReferenceTypeShown(reference, types, ReferenceType.Prompt)
  if (items.length === 0 && !isPrompted) return null

  const { chapterSource } = reference
  const linkTo = (type: ReferenceType) => ({
    to: getReferenceLink(reference, author, type),
    // In the app, the drawer would cover the page that the link opens.
    onClick: isNativePlatform() ? closeDrawer : undefined,
  })
  return (
    <nav className="reference-header" aria-label={t('common:card_place', 'Where this was posted')}>
      {items.map(({ type, value, preposition = '•' }, index) => (
        <Fragment key={type}>
          {index > 0 && <span>{preposition}</span>}
          {type === ReferenceType.Library ? <strong>{value}</strong> : <CommunityLink {...linkTo(type)}>{value}</CommunityLink>}
        </Fragment>
      ))}
      {isPrompted && (
        <CommunityLink {...linkTo(ReferenceType.Chapter)} className="prompt-text">
          {chapterSource?.prompt || chapterSource?.title}
        </CommunityLink>
      )}
    </nav>
  )
}
