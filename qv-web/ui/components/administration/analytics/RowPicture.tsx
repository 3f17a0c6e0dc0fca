import { Avatar } from '../../../dsc/image/Avatar'
import { CountryFlag } from '../../generic/countries'
import type { EngagementRow } from './engagementJob'

/** The picture of a person or group, or the flag of a country. */
export function RowPicture({ row, size }: { row: EngagementRow; size: number }) {
  if (row.__typename === 'EngagementDataNation')
    return (
      <span className="row-flag" style={{ width: size, height: size }}>
        <CountryFlag countryCode={row.name} customClass="row-flag-image" />
      </span>
    )
  const picture =
    row.__typename === 'EngagementDataUser' ? row.profile?.picture : row.__typename === 'EngagementDataGroup' ? row.picture : undefined
  return <Avatar name={row.name} picture={picture} size={size} isPerson={row.__typename !== 'EngagementDataGroup'} />
}
