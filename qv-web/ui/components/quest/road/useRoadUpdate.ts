import { useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import type { ContentCardUpdateInput } from 'qv-core/graphql/generated/schemaTypes'
import { useTranslation } from 'react-i18next'
import { useLoadingModal } from '../../generic/useLoadingModal'

/** Changes a road under a cover that says so, and closes what it was changed in. */
export function useRoadUpdate() {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const showWhile = useLoadingModal()
  const [updateRoad] = useUpdateRainbowRoadMutation()
  return (message: string, getInput: () => ContentCardUpdateInput | Promise<ContentCardUpdateInput>) =>
    showWhile({
      message,
      failure: t('not_changed', 'The road could not be changed. Please try again.'),
      options: { widen: true, addShadow: true },
      run: async () => updateRoad({ variables: { input: await getInput() } }),
    })
}
