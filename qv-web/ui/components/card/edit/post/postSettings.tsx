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

/** As the post's readers see it; the other kinds always have their title. */
export const isTitleShown = ({ type, state, chapterSettings }: CardValues) =>
  !getCardKind({ type }).isTitled || showsTitle(state, chapterSettings)

/** Readers find the buttons beside the menu, and "Suggest Edit" in it. */
const hasMenu = (values: CardValues) => !getCardKind(values).isMenuForEditors

interface SettingSwitchProps {
  title: Text
  isOn(values: CardValues): unknown
  turn(isOn: boolean): Partial<CardValues['state']>
}

function SettingSwitch({ title, isOn, turn }: SettingSwitchProps) {
  const { t } = useTranslation()
  const values = useCardValues()
  return <Toggle aria-label={title(t)} value={Boolean(isOn(values))} onChange={(value) => values.handleUpdateState(turn(value))} />
}

function DisplayOrderInput() {
  const { state, handleUpdateState } = useCardValues()
  return <IncrementStepper value={state.rankOrder ?? false} onChange={(rankOrder) => handleUpdateState({ rankOrder: rankOrder || null })} />
}

function ViewInput() {
  const { chapterSettings } = useCardValues()
  const title = formText('settings.views.title')
  return <OneOfInput member="defaultViewType" choices={VIEWS} title={title} hideTitle usual={getChapterView(chapterSettings ?? {})} />
}

interface Switch extends SettingSwitchProps, Pick<EditField, 'rights' | 'isOffered'> {}

const switchOf = ({ title, isOn, turn, ...field }: Switch): EditField => ({
  ...field,
  title,
  isShort: true,
  input: <SettingSwitch title={title} isOn={isOn} turn={turn} />,
})

export const NEWS_SETTING = switchOf({
  title: postText('display_in_newsfeed'),
  rights: ['displayInNewsfeed'],
  isOn: ({ type, state, chapterSettings }) => isNews(type, state, chapterSettings),
  turn: (displayInNewsfeed) => ({ displayInNewsfeed }),
})

export const ORDER_SETTING: EditField = {
  title: postText('display_order'),
  rights: ['rankOrder'],
  isShort: true,
  input: <DisplayOrderInput />,
}

/** How a post is shown. A kind is asked only for what changes something for its readers. */
export const POST_SETTINGS: EditField[] = [
  switchOf({
    title: postText('post_anonymously'),
    rights: ['displaySocialHeaders'],
    isOffered: (values) => values.choosesName && !getCardKind(values).hidesAuthor,
    isOn: ({ state }) => state.displaySocialHeaders === false,
    turn: (isOn) => ({ displaySocialHeaders: !isOn }),
  }),
  NEWS_SETTING,
  switchOf({
    title: postText('show_create_children'),
    rights: ['showCreateChildren'],
    isOffered: (values) => getCardKind(values).canHoldChapters,
    isOn: ({ state }) => state.showCreateChildren,
    turn: (showCreateChildren) => ({ showCreateChildren }),
  }),
  switchOf({
    title: postText('show_resource_header'),
    rights: ['showCreateChildren'],
    isOffered: (values) => getCardKind(values).canHoldChapters && values.state.showCreateChildren,
    isOn: ({ state }) => state.showResourceHeader ?? true,
    turn: (showResourceHeader) => ({ showResourceHeader }),
  }),
  ORDER_SETTING,
  {
    title: postText('engagement'),
    rights: ['engagementTypes'],
    isOffered: (values) => hasMenu(values) && !getCardKind(values).hasNoEngagement,
    input: (
      <ChoiceInput member="engagementTypes" choices={ENGAGEMENTS} usual={({ chapterSettings }) => getChapterButtons(chapterSettings)} />
    ),
  },
  {
    title: formText('settings.views.title'),
    rights: ['defaultViewType'],
    isOffered: (values) => !getCardKind(values).isNeverRow,
    input: <ViewInput />,
  },
  switchOf({
    title: formText('settings.is_template.title'),
    rights: ['isTemplate'],
    isOffered: ({ type }) => type === CARD_TEXT,
    isOn: ({ state }) => state.isTemplate,
    turn: (isTemplate) => ({ isTemplate }),
  }),
  switchOf({
    title: postText('show_title'),
    rights: ['showTitle'],
    isOffered: (values) => getCardKind(values).isTitled,
    isOn: isTitleShown,
    turn: (showTitle) => ({ showTitle }),
  }),
  switchOf({
    title: postText('suggest_edits'),
    rights: ['canMembersSuggestEdits'],
    isOffered: hasMenu,
    isOn: ({ state }) => state.canMembersSuggestEdits,
    turn: (canMembersSuggestEdits) => ({ canMembersSuggestEdits }),
  }),
]
