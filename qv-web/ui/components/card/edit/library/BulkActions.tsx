import { useRunBulkCardJobMutation } from 'qv-core/graphql/card/generated/mutations'
import { BulkCardJobAction } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { LoaderBar } from '../../../../dsc/feedback/LoaderBar'
import { useConfirmation } from '../../../../dsc/overlay/useConfirmation'
import { AdvancedSettingsContainer } from '../screen/AdvancedSettingsContainer'
import { EditScreenItem } from '../screen/EditScreenItem'
import { useCardEdit } from '../useCardEdit'

/** Lets every post below some cards follow their settings again. */
function useResetChildrenSettings() {
  const [runJob, { data, loading, error }] = useRunBulkCardJobMutation()
  const resetChildrenSettingsOfCards = (targets: string[]) =>
    runJob({ variables: { input: { action: BulkCardJobAction.ResetChildrenSettings, targets } } })
  return { data, loading, error, resetChildrenSettingsOfCards }
}

export function BulkActions() {
  const { t } = useTranslation('common', { keyPrefix: 'global.actions.bulk' })
  const { card } = useCardEdit()
  const confirm = useConfirmation()
  const { loading, error, resetChildrenSettingsOfCards } = useResetChildrenSettings()

  const reset = () =>
    confirm(t('reset_children.confirmation', 'Shall all posts of this channel take its settings again?'), () => {
      // The bar says it when this fails.
      resetChildrenSettingsOfCards([card._id]).catch(() => undefined)
    })
  return (
    <AdvancedSettingsContainer title={t('title', 'Bulk actions')}>
      <LoaderBar isLoading={loading} error={error} />
      <EditScreenItem>
        <Button variant="secondary" loading={loading} onClick={reset}>
          {t('reset_children.title', "Reset the posts' own settings")}
        </Button>
      </EditScreenItem>
    </AdvancedSettingsContainer>
  )
}
