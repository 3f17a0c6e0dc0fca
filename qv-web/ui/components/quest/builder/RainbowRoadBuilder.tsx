import { useCurrentUser } from 'qv-core/client/currentUser'
import type { RainbowRoadFragment } from 'qv-core/graphql/card/generated/fragments'
import { useTranslation } from 'react-i18next'
import { useDraftState } from '../../editing/FormDraft'
import type { RainbowRoadForm } from '../../navigation/rainbowRoadInput'
import { PagedForm } from './PagedForm'
import { getRoadForm } from './roadForm'
import { BuilderMainPanel } from './roadPages'
import { toFormPages, useRoadPages } from './useRoadPages'

export interface RainbowRoadBuilderProps {
  title: string
  buttonText: string
  showPreview?: boolean
  alwaysShowButton?: boolean
  /** The road to edit. */
  rr?: RainbowRoadFragment
  onSubmit(form: RainbowRoadForm): void
}

/** The title and look of a road. The caller saves them. */
export default function RainbowRoadBuilder(props: RainbowRoadBuilderProps) {
  const { title: heading, buttonText, showPreview = false, alwaysShowButton = false, rr, onSubmit } = props
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const [state, setState] = useDraftState('form', () => getRoadForm(rr))
  const { look, preview, setMain } = useRoadPages(heading, state, setState)
  if (!currentUser) return <h2>{t('common:must_log_in', 'You must log in! How did you even get here?')}</h2>

  const main = { name: 'main', content: <BuilderMainPanel heading={heading} state={state.main} setState={setMain} /> }
  return (
    <PagedForm
      pages={toFormPages([main, ...look, ...(showPreview ? [preview] : [])], alwaysShowButton)}
      buttonText={buttonText}
      isReady={Boolean(state.main.title.trim())}
      submit={() => onSubmit(state)}
    />
  )
}
