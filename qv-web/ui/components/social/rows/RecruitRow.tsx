import type { TaskCompletionFragment } from 'qv-core/graphql/card/generated/recordFragments'
import { RecruitType } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { COUNTRY_NAMES, CountryLine } from '../../generic/countries'
import { getWhitelabelVerbage } from '../../generic/whitelabelVerbage'
import type { RowOf } from '../CommunityListItem'
import { CommunityRow } from '../CommunityRow'

/** A person who was recruited, as reported for a pledge. */
export function RecruitRow({ source: { verifier, claimedAccount }, whitelabelVerbage, ...row }: RowOf<TaskCompletionFragment>) {
  const { t } = useTranslation()
  const recruitType = verifier?.recruitType ?? RecruitType.None
  const label = getWhitelabelVerbage(
    `common:imports.qvWeb.ui.components.community.recruit_type.${recruitType.toLowerCase()}`,
    whitelabelVerbage,
  )
  const country = verifier?.country
  return (
    <CommunityRow
      {...row}
      isPerson
      name={verifier?.name}
      picture={claimedAccount?.profile?.picture}
      to={claimedAccount ? `/u/${claimedAccount._id}` : undefined}
    >
      {verifier && <b>{t(label)}</b>}{' '}
      {country && (
        <CountryLine countryCode={country}>{t(`common:countries.names.${country}`, COUNTRY_NAMES[country] ?? country)}</CountryLine>
      )}
      {verifier?.phone && <p>{verifier.phone}</p>}
      {verifier?.email && <p>{verifier.email}</p>}
    </CommunityRow>
  )
}
