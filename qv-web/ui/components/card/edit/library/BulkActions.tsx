import { useRunBulkCardJobMutation } from 'qv-core/graphql/card/generated/mutations'
import { BulkCardJobAction } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { LoaderBar } from '../../../../dsc/feedback/LoaderBar'
import { AdvancedSettingsContainer } from '../../../editing/AdvancedSettingsContainer'
import { EditScreenItem } from '../../../editing/EditScreenItem'
import { useAction } from '../../../generic/useAction'
import { useCardEdit } from '../useCardEdit'

/** Deletes the own settings of all posts below the given cards. The posts then inherit their settings again. */
function useResetChildrenSettings() {
  const [runJob, { data, loading, error }] = useRunBulkCardJobMutation()
  const resetChildrenSettingsOfCards = (targets: string[]) =>
    runJob({ variables: { input: { action: BulkCardJobAction.ResetChildrenSettings, targets } } })
  return { data, loading, error, resetChildrenSettingsOfCards }
}

export function BulkActions() {
  const { t } = useTranslation('common', { keyPrefix: 'global.actions.bulk' })
  const { card } = useCardEdit()
  const { resetChildrenSettingsOfCards } = useResetChildrenSettings()
  const [reset, { isRunning }] = useAction(() => resetChildrenSettingsOfCards([card._id]), {
    confirm: t('reset_children.confirmation', "Reset all posts in this channel to the channel's settings?"),
    confirmLabel: t('reset', 'Reset'),
  })
  return (
    <AdvancedSettingsContainer title={t('title', 'Bulk actions')}>
      <LoaderBar isLoading={isRunning} />
      <EditScreenItem>
        <Button variant="secondary" loading={isRunning} onClick={reset}>
          {t('reset_children.title', "Reset the posts' own settings")}
        </Button>
      </EditScreenItem>
    </AdvancedSettingsContainer>
  )
}
