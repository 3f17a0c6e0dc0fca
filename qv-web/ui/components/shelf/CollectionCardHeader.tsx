import type { TFunction } from 'i18next'
import { capitalize } from 'qv-core/utilities/text'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { ImageSetBackgroundLink } from '../../dsc/image/ImageSetBackground'
import { CARD_BOOK, CARD_LIBRARY, CARD_SHELF } from '../card/cardTypes'
import { usePlainText } from '../search/usePlainText'

type Text = string | null

export interface CollectionCard {
  _id: string
  url?: Text
  type?: Text
  title?: Text
  body?: Text
  location?: Text
  routeUrl?: Text
  media?: { thumb?: Text; logoLight?: Text } | null
  loggedInUserFollows?: boolean | null
  children?: readonly CollectionCard[] | null
}

const THUMB_WIDTH = 100

export function CollectionCardHeader({ card }: { card: CollectionCard }) {
  const { t } = useTranslation()
  const { type, title, body, location, media } = card
  const toPlainText = usePlainText()
  const to = card.routeUrl ?? ''
  const picture = type === CARD_LIBRARY ? media?.logoLight : media?.thumb
  const [src, srcSet] = getBackgroundImageSet(picture || getDefaultThumbImage(title), THUMB_WIDTH)
  return (
    <header className="collection-card-header">
      <ImageSetBackgroundLink
        className={`collection-card-thumb ${type === CARD_LIBRARY ? 'library' : ''}`}
        to={to}
        aria-label={title ?? undefined}
        src={src}
        srcSet={srcSet}
      />
      <div>
        <h2>
          <Link to={to}>{title}</Link>
        </h2>
        {location && <small>{location}</small>}
        <small>{capitalize(getTypeLabel(type, t) ?? '')}</small>
        {body && <p>{toPlainText(body)}</p>}
      </div>
    </header>
  )
}

/** The Verdance site has its own words for books and shelves. */
function getTypeLabel(type: Text | undefined, t: TFunction) {
  const isVerdance = location.origin.includes('verdance')
  if (type === CARD_LIBRARY) return t('common:imports.qvWeb.ui.components.card.collectionCard.collectionCardBody.library', 'library')
  if (type === CARD_BOOK && isVerdance)
    return t('common:imports.qvWeb.ui.components.card.collectionCard.collectionCardBody.action_tank', 'action tank')
  if (type === CARD_SHELF && isVerdance)
    return t('common:imports.qvWeb.ui.components.card.collectionCard.collectionCardBody.event', 'event')
  return type
}
