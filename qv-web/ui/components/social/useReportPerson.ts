import { useFlagUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useAction } from '../generic/useAction'

/** Reports a person, blocks them if requested, and confirms what was done. */
export function useReportPerson() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.profileContainer' })
  const [flagUser] = useFlagUserMutation()

  const [report] = useAction(async ({ _id }: { _id: string }, reason: string, block: boolean) => {
    // After a block, neither person sees the other's content any more, so refetch all lists.
    await flagUser({ variables: { _id, reason, block }, refetchQueries: block ? 'active' : undefined })
    window.alert(
      block
        ? t('block.alert', "Thank you. We'll look into your report. You won't see each other any more.")
        : t('flag.alert', "Thank you. We'll look into your report."),
    )
  })
  return report
}
