import { type GroupByShortCodeQuery, useGroupByIdQuery, useGroupByShortCodeQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

/** A group with its sign-up questions. */
export type MembershipGroup = NonNullable<GroupByShortCodeQuery['groupByShortCode']>

interface GroupLookup {
  shortCode?: string
  /** Only used without a code. */
  groupId?: string | null
  /** An email address that was invited to the group, which gives access to it before joining. */
  accessByEmail?: string | null
}

/** The group to join, with its questions in the interface's language. */
export function useGroupLookup({ shortCode = '', groupId, accessByEmail }: GroupLookup) {
  const { i18n } = useTranslation()
  // Keep the first language: refetching after a language change would unmount the page.
  const [language] = useState(i18n.language)
  const shared = { translate: true, targetLanguage: language }
  // Not cached: the news contains the same group as it is for people without the code, who have to ask to join.
  const fetchPolicy = 'no-cache'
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
