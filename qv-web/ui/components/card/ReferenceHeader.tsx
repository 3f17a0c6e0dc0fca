import { ReferenceType } from 'qv-core/graphql/generated/schemaTypes'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { Fragment } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { ChevronRightIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { useDrawer } from '../sidebar/useDrawer'
import type { ContentCard } from './contentCard'
import './ReferenceHeader.css'
import { getDisplayReferenceTypes, getReferenceHeaderItems, getReferenceLink, isReferenceTypeShown } from './referenceHeader'

const PERSONAL_SHELF = 'system-shelf-personal-books'

interface ReferenceHeaderProps {
  source: ContentCard
  showFullReference?: boolean
}

/** Where a card lives, from the outside in. */
export function ReferenceHeader({ source, showFullReference }: ReferenceHeaderProps) {
  const { t } = useTranslation()
  const { closeDrawer } = useDrawer()
  const { reference, author } = source
  const types = getDisplayReferenceTypes(source, showFullReference)
  const items = getReferenceHeaderItems(t, source, types)?.toReversed()
  if (!reference || !types || !items?.length || reference.shelfSource?.url === PERSONAL_SHELF) return null

  const { chapterSource, groupSource } = reference
  const linkTo = (type: ReferenceType) => ({
    to: getReferenceLink(reference, author, type),
    // There the drawer covers the whole page.
    onClick: isNativePlatform() ? closeDrawer : undefined,
  })
  return (
    <nav className="reference-header" aria-label={t('common:card_place', 'Where this was posted')}>
      {items.map(({ type, value }, index) => (
        <Fragment key={type}>
          {index > 0 && <ChevronRightIcon size={14} />}
          {type === ReferenceType.Group && <Avatar name={value} picture={groupSource?.profile?.picture} size={22} isPerson={false} />}
          {type === ReferenceType.Library ? <strong>{value}</strong> : <Link {...linkTo(type)}>{value}</Link>}
        </Fragment>
      ))}
      {isReferenceTypeShown(reference, types, ReferenceType.Prompt) && (
        <Link {...linkTo(ReferenceType.Chapter)} className="prompt-text">
          {chapterSource?.prompt || chapterSource?.title}
        </Link>
      )}
    </nav>
  )
}
