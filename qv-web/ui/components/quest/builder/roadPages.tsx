import { RainbowRoadCircleSize, RainbowRoadFont, RainbowRoadLineStyle } from 'qv-core/graphql/generated/schemaTypes'
import { createSetter } from 'qv-core/utilities/stateSetters'
import type { Dispatch, SetStateAction } from 'react'
import { useTranslation } from 'react-i18next'
import { getDefaultCoverImage, getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { MultiSelectButtons } from '../../../dsc/input/MultiSelectButtons'
import { ModalSelect } from '../../../dsc/select/ModalSelect'
import { ENGAGEMENT_SETTING_OPTIONS } from '../../card/footer/engagementModules'
import { BuilderColorPicker } from './BuilderColorPicker'
import { SwitchRow } from './fields'
import { PictureInput } from './PictureInput'
import { LINE_COLORS, type RainbowRoadFormState, SECTION_COLORS } from './roadForm'

const TEXTS = { keyPrefix: 'imports.qvWeb.ui.components.rainbowRoad.rrBuilder' }

const FONTS = { [RainbowRoadFont.Default]: 'Default', [RainbowRoadFont.Tamberly]: 'Tamberly' }
const CIRCLE_SIZES = {
  [RainbowRoadCircleSize.Small]: 'Small',
  [RainbowRoadCircleSize.Medium]: 'Medium',
  [RainbowRoadCircleSize.Large]: 'Large',
}
const LINE_STYLES = {
  [RainbowRoadLineStyle.Solid]: 'Solid',
  [RainbowRoadLineStyle.Dashed]: 'Dashed',
  [RainbowRoadLineStyle.None]: 'None',
}

interface PageProps<Slice> {
  state: Slice
  setState: Dispatch<SetStateAction<Slice>>
}

/** The icon, title and description of a road. */
export function BuilderMainPanel({ heading, state, setState }: PageProps<RainbowRoadFormState['main']> & { heading: string }) {
  const { t } = useTranslation()
  const set = createSetter(setState, 'plain', 'plain')
  return (
    <>
      <h2>{heading}</h2>
      <PictureInput
        isRound
        value={state.icon.image}
        onChange={(image) => set('icon', { image })}
        fallback={getDefaultThumbImage(state.title)}
      />
      <FilledTextField label={t('common:global.nouns.title', 'Title')} required value={state.title} onChange={set('title')} />
      <FilledTextField
        label={t('common:global.nouns.description', 'Description')}
        multiline
        value={state.description}
        onChange={set('description')}
      />
      <MultiSelectButtons
        title={t('common:global.nouns.engagement_options', 'Engagement options')}
        className="builder-engagement"
        value={state.engagementTypes}
        onChange={set('engagementTypes')}
        values={ENGAGEMENT_SETTING_OPTIONS}
      />
      <ModalSelect
        title={t('common:font', 'Font')}
        prompt={t('common:choose_font', 'Choose a font')}
        value={state.font}
        onChange={(font) => font && set('font', font)}
        options={Object.values(RainbowRoadFont)}
        displayValues={FONTS}
      />
    </>
  )
}

type Section = RainbowRoadFormState['body'] & Partial<RainbowRoadFormState['header']>

interface SectionPageProps<Slice> extends PageProps<Slice> {
  heading: string
  /** The road's title, which determines its default cover. */
  title: string
}

/** The colours and picture of a road's header or body. */
export function RoadSectionPage<Slice extends Section>({ heading, title, state, setState }: SectionPageProps<Slice>) {
  const { t } = useTranslation('common', TEXTS)
  const set = createSetter<Section>(setState as Dispatch<SetStateAction<Section>>, 'plain', 'plain')
  return (
    <>
      <h2>{heading}</h2>
      <SwitchRow label={t('dark_mode', 'Dark mode')} value={state.darkMode} onChange={set('darkMode')} />
      {state.showTopInfo !== undefined && (
        <SwitchRow label={t('show_top_info', 'Show Top Info')} value={state.showTopInfo} onChange={set('showTopInfo')} />
      )}
      <BuilderColorPicker
        title={t('color_theme', 'Color theme')}
        value={state.color}
        onChange={set('color')}
        colors={SECTION_COLORS}
        darkMode={state.darkMode}
      />
      <SwitchRow label={t('background_image', 'Background image')} value={state.useBackgroundImage} onChange={set('useBackgroundImage')} />
      {state.useBackgroundImage && (
        <PictureInput
          value={state.backgroundImage.image}
          onChange={(image) => set('backgroundImage', { image })}
          fallback={getDefaultCoverImage(title)}
        />
      )}
    </>
  )
}

/** The look of a road's stops, and of the line between them. */
export function NodeSettingsPanel({ title, state, setState }: PageProps<RainbowRoadFormState['nodes']> & { title: string }) {
  const { t } = useTranslation('common', TEXTS)
  const set = createSetter(setState, 'plain', 'plain')
  return (
    <>
      <h2>{t('node_settings', 'Node Settings')}</h2>
      <SwitchRow label={t('override_main_icon', 'Override Main Icon')} value={state.useIcon} onChange={set('useIcon')} />
      {state.useIcon && (
        <PictureInput
          isRound
          value={state.icon.image}
          onChange={(image) => set('icon', { image })}
          fallback={getDefaultCoverImage(title)}
        />
      )}
      <SwitchRow label={t('show_node_outline', 'Show Node Outline')} value={state.outline} onChange={set('outline')} />
      <SwitchRow label={t('wind_road', 'Wind Road')} value={state.winding} onChange={set('winding')} />
      <ModalSelect
        title={t('circle_size', 'Circle Size')}
        prompt={t('choose_circle_size', 'Choose a circle size')}
        value={state.circleSize}
        onChange={(size) => size && set('circleSize', size)}
        options={[RainbowRoadCircleSize.Small, RainbowRoadCircleSize.Medium, RainbowRoadCircleSize.Large]}
        displayValues={CIRCLE_SIZES}
      />
      <ModalSelect
        title={t('line_style', 'Line Style')}
        prompt={t('choose_line_style', 'Choose a line style')}
        value={state.lineStyle}
        onChange={(style) => style && set('lineStyle', style)}
        options={[RainbowRoadLineStyle.Solid, RainbowRoadLineStyle.Dashed, RainbowRoadLineStyle.None]}
        displayValues={LINE_STYLES}
      />
      <BuilderColorPicker
        isPlain
        title={t('line_color', 'Line Color')}
        value={state.lineColor}
        onChange={set('lineColor')}
        colors={LINE_COLORS}
      />
    </>
  )
}
