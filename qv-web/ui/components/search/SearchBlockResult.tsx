import { AccountStatus } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { SearchIcon, SendIcon } from '../../dsc/icons'
import { Row, RowLink } from '../../dsc/list/Row'
import { shorten } from '../card/cardRow'
import { getPostTypeLabel } from '../card/postTypeLabel'
import { CountryLine } from '../generic/countries'
import { useSearchActions } from './SearchProvider'
import type { EntityOf } from './searchHits'
import { getScopeOf } from './searchScope'
import { usePlainText } from './usePlainText'

const BIO_LENGTH = 120

export function PersonResult({ entity: { _id, profile, accountStatus } }: { entity: EntityOf<'User'> }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.profileHeader' })
  return (
    <Row avatar={{ name: profile?.full_name, picture: profile?.picture }} end={<SendIcon size={18} />}>
      <RowLink to={`/u/${_id}`}>{profile?.full_name}</RowLink>
      {accountStatus === AccountStatus.Inactive && <p>{t('closed_tag', 'Account deactivated')}</p>}
      <ProfileLines profile={profile} />
    </Row>
  )
}

export function GroupResult({ entity }: { entity: EntityOf<'Group'> }) {
  const { _id, profile } = entity
  return (
    <Row
      avatar={{ name: profile?.full_name, picture: profile?.picture, isPerson: false }}
      end={
        <>
          <SearchInside entity={entity} />
          <SendIcon size={18} />
        </>
      }
    >
      <RowLink to={`/g/${_id}`}>{profile?.full_name}</RowLink>
      <ProfileLines profile={profile} />
    </Row>
  )
}

/** A library, shelf, book or chapter. */
export function CollectionResult({ entity }: { entity: EntityOf<'ContentCard'> }) {
  const { t } = useTranslation()
  const toPlainText = usePlainText()
  const { title, description, media, reference } = entity
  return (
    <Row avatar={{ name: title, picture: media?.thumb, isPerson: false }} end={<SearchInside entity={entity} />}>
      <RowLink to={reference?.href ?? '#'}>{title}</RowLink>
      <p>{getPostTypeLabel(entity, t)}</p>
      {description && <p dir="auto">{toPlainText(description)}</p>}
    </Row>
  )
}

function ProfileLines({ profile }: Pick<EntityOf<'User'> | EntityOf<'Group'>, 'profile'>) {
  const toPlainText = usePlainText()
  const bio = toPlainText(profile?.short_bio || profile?.full_bio)
  return (
    <>
      {bio && <p dir="auto">{shorten(bio, BIO_LENGTH)}</p>}
      {profile?.country && <CountryLine countryCode={profile.country}>{profile.country}</CountryLine>}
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
