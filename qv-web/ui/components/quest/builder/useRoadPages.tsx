import { createSetter } from 'qv-core/utilities/stateSetters'
import type { Dispatch, SetStateAction } from 'react'
import { useTranslation } from 'react-i18next'
import type { FormPage } from './PagedForm'
import { RainbowRoadPreview } from './RainbowRoadPreview'
import type { RainbowRoadFormState } from './roadForm'
import { NodeSettingsPanel, RoadSectionPage } from './roadPages'

/** The pages about a road's look, which the forms for roads and for quests share. */
export function useRoadPages<Form extends RainbowRoadFormState>(heading: string, state: Form, setState: Dispatch<SetStateAction<Form>>) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.rainbowRoad.rrBuilder' })
  const set = createSetter(setState, 'plain', 'plain')
  const { title } = state.main
  const look: FormPage[] = [
    {
      name: 'header',
      content: (
        <RoadSectionPage heading={t('header_settings', 'Header Settings')} title={title} state={state.header} setState={set('header')} />
      ),
    },
    {
      name: 'body',
      content: <RoadSectionPage heading={t('body_settings', 'Body Settings')} title={title} state={state.body} setState={set('body')} />,
    },
    { name: 'nodes', content: <NodeSettingsPanel title={title} state={state.nodes} setState={set('nodes')} /> },
  ]
  const preview: FormPage = { name: 'preview', content: <RainbowRoadPreview heading={heading} form={state} /> }
  return { look, preview, setMain: set('main') }
}

/** Pages between the first and the last one can be skipped. Without `alwaysShowButton`, only the last page has the submit button. */
export const toFormPages = (pages: readonly FormPage[], alwaysShowButton: boolean): FormPage[] =>
  pages.map((page, index) => {
    const isLast = index === pages.length - 1
    return { ...page, canSkip: index > 0 && !isLast, hasMainButton: alwaysShowButton || isLast }
  })
