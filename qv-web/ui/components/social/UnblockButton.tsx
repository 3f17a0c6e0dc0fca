import { useUnblockUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { useAction } from '../generic/useAction'

/** Unblocks a person. Both see each other's content again, unless that person has blocked the viewer too. */
export function UnblockButton({ userId }: { userId: string }) {
  const { t } = useTranslation()
  const [unblockUser] = useUnblockUserMutation({ refetchQueries: 'active', awaitRefetchQueries: true })
  const [unblock, { isRunning }] = useAction(() => unblockUser({ variables: { _id: userId } }))
  return (
    <Button variant="secondary" size="small" loading={isRunning} onClick={unblock}>
      {t('common:unblock', 'Unblock')}
    </Button>
  )
}
