import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { SearchIcon, SendIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { shorten } from '../card/cardRow'
import { getPostTypeLabel } from '../card/postTypeLabel'
import { CountryFlag } from '../generic/countries'
import { useSearchActions } from './SearchProvider'
import { HitLink, SearchRow } from './SearchRow'
import type { EntityOf } from './searchHits'
import { getScopeOf } from './searchScope'
import { usePlainText } from './usePlainText'

const BIO_LENGTH = 120

export function PersonResult({ entity: { _id, profile } }: { entity: EntityOf<'User'> }) {
  return (
    <SearchRow picture={<Avatar name={profile?.full_name} picture={profile?.picture} size={44} />} aside={<GoMark />}>
      <HitLink to={`/u/${_id}`}>{profile?.full_name}</HitLink>
      <ProfileLines profile={profile} />
    </SearchRow>
  )
}

export function GroupResult({ entity }: { entity: EntityOf<'Group'> }) {
  const { _id, profile } = entity
  return (
    <SearchRow
      picture={<Avatar name={profile?.full_name} picture={profile?.picture} cover={profile?.coverPhoto} size={44} isPerson={false} />}
      aside={
        <>
          <SearchInside entity={entity} />
          <GoMark />
        </>
      }
    >
      <HitLink to={`/g/${_id}`}>{profile?.full_name}</HitLink>
      <ProfileLines profile={profile} />
    </SearchRow>
  )
}

/** A library, a shelf, a book or a chapter. */
export function CollectionResult({ entity }: { entity: EntityOf<'ContentCard'> }) {
  const { t } = useTranslation()
  const toPlainText = usePlainText()
  const { title, description, media, reference } = entity
  return (
    <SearchRow picture={<Avatar name={title} picture={media?.thumb} size={44} isPerson={false} />} aside={<SearchInside entity={entity} />}>
      <HitLink to={reference?.href ?? '#'}>{title}</HitLink>
      <p>{getPostTypeLabel(entity, t)}</p>
      {description && <p className="search-row-body">{toPlainText(description)}</p>}
    </SearchRow>
  )
}

function ProfileLines({ profile }: Pick<EntityOf<'User'> | EntityOf<'Group'>, 'profile'>) {
  const toPlainText = usePlainText()
  const bio = toPlainText(profile?.short_bio || profile?.full_bio)
  return (
    <>
      {bio && <p className="search-row-body">{shorten(bio, BIO_LENGTH)}</p>}
      {profile?.country && (
        <div className="search-row-country">
          <CountryFlag countryCode={profile.country} customClass="search-card-flag" />
          {profile.country}
        </div>
      )}
    </>
  )
}

function SearchInside({ entity }: { entity: EntityOf<'Group'> | EntityOf<'ContentCard'> }) {
  const { setCurrentScope } = useSearchActions()
  return (
    <IconButton label="Search inside..." onClick={() => setCurrentScope(getScopeOf(entity))}>
      <SearchIcon size={18} />
    </IconButton>
  )
}

/** Part of the row, which leads to the person or the group. */
const GoMark = () => <SendIcon size={18} className="search-row-go" />
