import { useApolloClient } from '@apollo/client/react'
import { useAddGroupToUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button } from '../../../dsc/button/Button'
import { useAction } from '../../generic/useAction'
import { GroupSummaryCard } from '../../group/GroupSummaryCard'
import { IntroPageLayout } from '../IntroPageLayout'
import type { MembershipGroup } from '../useGroupLookup'

/** For people who open an emailed invitation while they are logged in, perhaps with another address than the invited one. */
export function EmailedInvitation({ group, token }: { group: MembershipGroup; token: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.join' })
  const client = useApolloClient()
  const navigate = useNavigate()
  const [addGroupToUser] = useAddGroupToUserMutation()
  const [join, { isRunning }] = useAction(async () => {
    await addGroupToUser({ variables: { shortCode: token } })
    await client.resetStore()
    navigate(`/g/${group._id}`)
  })
  return (
    <IntroPageLayout>
      <h1>{t('title', 'Join a group')}</h1>
      <GroupSummaryCard group={group} />
      <Button loading={isRunning} onClick={join}>
        {t('join_group', 'Join this group')}
      </Button>
    </IntroPageLayout>
  )
}
