import { isNews } from 'qv-core/rules/cardFacts'
import { useTranslation } from 'react-i18next'
import { IncrementStepper } from '../../../../dsc/input/IncrementStepper'
import { Toggle } from '../../../../dsc/input/Toggle'
import type { EditField, Text } from '../../../editing/EditFields'
import { ChoiceInput, OneOfInput } from '../../../editing/inputs'
import { type CardValues, useCardValues } from '../../../editing/useCardValues'
import { getCardKind } from '../../cardKinds'
import { getChapterButtons, getChapterView } from '../../cardPresentation'
import { showsTitle } from '../../cardText'
import { CARD_TEXT } from '../../cardTypes'
import { ENGAGEMENTS, VIEWS } from '../library/choices'
import { formText, postText } from '../texts'

/** Whether readers see the title. Only some types can hide it. */
export const isTitleShown = ({ type, state, chapterSettings }: CardValues) =>
  !getCardKind({ type }).hasOptionalTitle || showsTitle(state, chapterSettings)

/** Whether readers, and not only editors, have the card's menu. */
const hasMenu = (values: CardValues) => !getCardKind(values).isMenuForEditors

interface SettingSwitchProps {
  title: Text
  isOn(values: CardValues): unknown
  getChanges(isOn: boolean): Partial<CardValues['state']>
}

function SettingSwitch({ title, isOn, getChanges }: SettingSwitchProps) {
  const { t } = useTranslation()
  const values = useCardValues()
  return <Toggle aria-label={title(t)} value={Boolean(isOn(values))} onChange={(value) => values.handleUpdateState(getChanges(value))} />
}

function DisplayOrderInput() {
  const { state, handleUpdateState } = useCardValues()
  return <IncrementStepper value={state.rankOrder ?? false} onChange={(rankOrder) => handleUpdateState({ rankOrder: rankOrder || null })} />
}

function ViewInput() {
  const { chapterSettings } = useCardValues()
  const title = formText('settings.views.title')
  return <OneOfInput field="defaultViewType" choices={VIEWS} title={title} hideTitle defaultValue={getChapterView(chapterSettings ?? {})} />
}

interface Switch extends SettingSwitchProps, Pick<EditField, 'permissions' | 'isAvailable'> {}

const switchOf = ({ title, isOn, getChanges, ...field }: Switch): EditField => ({
  ...field,
  title,
  isShort: true,
  input: <SettingSwitch title={title} isOn={isOn} getChanges={getChanges} />,
})

export const NEWS_SETTING = switchOf({
  title: postText('display_in_newsfeed'),
  permissions: ['displayInNewsfeed'],
  isOn: ({ type, state, chapterSettings }) => isNews(type, state, chapterSettings),
  getChanges: (displayInNewsfeed) => ({ displayInNewsfeed }),
})

export const ORDER_SETTING: EditField = {
  title: postText('display_order'),
  permissions: ['rankOrder'],
  isShort: true,
  input: <DisplayOrderInput />,
}

/** The display settings of a post. Each type only offers those that affect its readers. */
export const POST_SETTINGS: EditField[] = [
  switchOf({
    title: postText('post_anonymously'),
    permissions: ['displaySocialHeaders'],
    isAvailable: (values) => values.canChooseAnonymity && !getCardKind(values).hidesAuthor,
    isOn: ({ state }) => state.displaySocialHeaders === false,
    getChanges: (isOn) => ({ displaySocialHeaders: !isOn }),
  }),
  NEWS_SETTING,
  switchOf({
    title: postText('show_create_children'),
    permissions: ['showCreateChildren'],
    isAvailable: (values) => getCardKind(values).canHoldChapters,
    isOn: ({ state }) => state.showCreateChildren,
    getChanges: (showCreateChildren) => ({ showCreateChildren }),
  }),
  switchOf({
    title: postText('show_resource_header'),
    permissions: ['showCreateChildren'],
    isAvailable: (values) => getCardKind(values).canHoldChapters && values.state.showCreateChildren,
    isOn: ({ state }) => state.showResourceHeader ?? true,
    getChanges: (showResourceHeader) => ({ showResourceHeader }),
  }),
  ORDER_SETTING,
  {
    title: postText('engagement'),
    permissions: ['engagementTypes'],
    isAvailable: (values) => hasMenu(values) && !getCardKind(values).hasNoEngagement,
    input: (
      <ChoiceInput field="engagementTypes" choices={ENGAGEMENTS} getDefault={({ chapterSettings }) => getChapterButtons(chapterSettings)} />
    ),
  },
  {
    title: formText('settings.views.title'),
    permissions: ['defaultViewType'],
    isAvailable: (values) => !getCardKind(values).isNeverListRow,
    input: <ViewInput />,
  },
  switchOf({
    title: formText('settings.is_template.title'),
    permissions: ['isTemplate'],
    isAvailable: ({ type }) => type === CARD_TEXT,
    isOn: ({ state }) => state.isTemplate,
    getChanges: (isTemplate) => ({ isTemplate }),
  }),
  switchOf({
    title: postText('show_title'),
    permissions: ['showTitle'],
    isAvailable: (values) => getCardKind(values).hasOptionalTitle,
    isOn: isTitleShown,
    getChanges: (showTitle) => ({ showTitle }),
  }),
  switchOf({
    title: postText('suggest_edits'),
    permissions: ['canMembersSuggestEdits'],
    isAvailable: hasMenu,
    isOn: ({ state }) => state.canMembersSuggestEdits,
    getChanges: (canMembersSuggestEdits) => ({ canMembersSuggestEdits }),
  }),
]
