import type { WatchQueryFetchPolicy } from '@apollo/client'
import { type GroupByShortCodeQuery, useGroupByIdQuery, useGroupByShortCodeQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

/** A group with the questions that it asks of those who join. */
export type MembershipGroup = NonNullable<GroupByShortCodeQuery['groupByShortCode']>

interface GroupLookup {
  shortCode?: string
  /** Looked at only without a code. */
  groupId?: string | null
  /** Somebody who was invited under this address sees the group before he is a member. */
  accessByEmail?: string | null
  fetchPolicy?: WatchQueryFetchPolicy
}

/** The group that somebody wants to join, with its questions in the language of the interface. */
export function useGroupLookup({ shortCode = '', groupId, accessByEmail, fetchPolicy }: GroupLookup) {
  const { i18n } = useTranslation()
  // Another language, chosen on the page, must not take the page away while the group is looked up again.
  const [language] = useState(i18n.language)
  const shared = { translate: true, targetLanguage: language }
  const byCode = useGroupByShortCodeQuery({ variables: { ...shared, shortCode }, skip: !shortCode, fetchPolicy })
  const byId = useGroupByIdQuery({
    variables: { ...shared, _id: groupId ?? '', accessByEmail },
    skip: Boolean(shortCode) || !groupId,
    fetchPolicy,
  })
  const group: MembershipGroup | null | undefined = shortCode ? byCode.data?.groupByShortCode : byId.data?.groupById
  const { loading, error, refetch } = shortCode ? byCode : byId
  return { group, loading, error, refetch }
}
