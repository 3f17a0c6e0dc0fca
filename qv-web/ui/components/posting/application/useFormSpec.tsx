import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../../dsc/feedback/LoadFailure'
import { useFetchCard } from '../../card/useFetchCard'
import { getFormSteps } from './formSteps'

/** A form as its card describes it. `steps` is undefined until the card has loaded; `failure` is shown if that fails. */
export function useFormSpec(url: string | null | undefined, key: 'postingForm' | 'applicationForm' = 'postingForm') {
  const { t } = useTranslation()
  const { data, error, refetch } = useFetchCard(url)
  const form = data?.cardByUrl?.formSpecificationSettings?.[key]
  const hasFailed = !form && Boolean(data ?? error)
  return {
    steps: form ? getFormSteps(form) : undefined,
    failure: hasFailed && <LoadFailure message={t('common:form_not_loaded', 'There was an error loading this form.')} retry={refetch} />,
  }
}
