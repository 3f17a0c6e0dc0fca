import { useFetchCard } from '../../card/useFetchCard'
import { getFormSteps } from './formSteps'

/** A form as its card describes it. `steps` is undefined until the card has loaded. */
export function useFormSpec(url: string | null | undefined, key: 'postingForm' | 'applicationForm' = 'postingForm') {
  const { data, error, refetch } = useFetchCard(url)
  const form = data?.cardByUrl?.formSpecificationSettings?.[key]
  const missing = data && new Error('There was an error loading this form.')
  return { steps: form ? getFormSteps(form) : undefined, error: form ? undefined : (missing ?? error), refetch }
}
