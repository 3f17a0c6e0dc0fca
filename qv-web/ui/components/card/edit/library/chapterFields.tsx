import type { EditField } from '../../../editing/EditFields'
import { ChoiceInput, OneOfInput, PicturesInput, SwitchInput, TextInput } from '../../../editing/inputs'
import { getChapterButtons } from '../../cardPresentation'
import { formText, postText, settingTexts } from '../texts'
import { CardAggregationInput, TagAggregationInput } from './aggregationInputs'
import { AnonymousInput, PostingInput, PostTypesInput } from './chapterInputs'
import { ENGAGEMENTS, FILTERS, REFERENCES, VIEWS, VOTES } from './choices'

export const CHAPTER_INFO: EditField[] = [
  {
    title: () => 'Prompt',
    permissions: ['prompt'],
    input: <TextInput field="prompt" maxLength={256} placeholder={formText('chapterInfo.prompt_for_action')} />,
  },
  { title: formText('chapterInfo.thumbnail_and_cover'), permissions: ['mediaThumb', 'mediaIcon'], input: <PicturesInput /> },
  {
    title: () => 'Description',
    permissions: ['description'],
    input: <TextInput field="description" maxLength={470} placeholder={formText('chapterInfo.short_summary')} />,
  },
]

export const CHAPTER_SETTINGS: EditField[] = [
  { ...settingTexts('posting'), permissions: ['allowPostbox'], input: <PostingInput /> },
  {
    title: () => 'Short Title',
    subtitle: () => 'Shortened version of title',
    input: <TextInput field="shortTitle" placeholder={() => 'Enter short title'} />,
  },
  { ...settingTexts('anonymous'), permissions: ['displaySocialHeaders'], input: <AnonymousInput /> },
  { ...settingTexts('voting'), permissions: ['voteTypes'], input: <ChoiceInput field="voteTypes" choices={VOTES} isSingle /> },
]

export const CHAPTER_ADVANCED: EditField[] = [
  {
    ...settingTexts('notify_users'),
    permissions: ['sendNotifications'],
    isShort: true,
    input: <SwitchInput field="sendNotifications" defaultValue />,
  },
  {
    ...settingTexts('filters'),
    permissions: ['filterTypes', 'defaultFilter'],
    input: (
      <>
        <ChoiceInput field="filterTypes" choices={FILTERS} />
        <OneOfInput field="defaultFilter" list="filterTypes" choices={FILTERS} title={formText('settings.filters.default')} />
      </>
    ),
  },
  {
    ...settingTexts('views'),
    permissions: ['viewTypes', 'defaultViewType'],
    input: (
      <>
        <ChoiceInput field="viewTypes" choices={VIEWS} />
        <OneOfInput field="defaultViewType" list="viewTypes" choices={VIEWS} title={formText('settings.views.default')} />
      </>
    ),
  },
  {
    ...settingTexts('engagement'),
    permissions: ['engagementTypes'],
    input: <ChoiceInput field="engagementTypes" choices={ENGAGEMENTS} getDefault={() => getChapterButtons(null)} />,
  },
  { ...settingTexts('post_types'), permissions: ['postTypes'], input: <PostTypesInput /> },
  { ...settingTexts('card_aggregation'), permissions: ['cardAggregation'], input: <CardAggregationInput /> },
  { ...settingTexts('tag_aggregation'), permissions: ['tagAggregation'], input: <TagAggregationInput /> },
  {
    ...settingTexts('default_ref_header'),
    permissions: ['displayReference'],
    input: <ChoiceInput field="displayReference" choices={REFERENCES} keepSelectedInOptions />,
  },
  {
    title: postText('display_in_newsfeed'),
    permissions: ['displayInNewsfeed'],
    isShort: true,
    input: <SwitchInput field="displayInNewsfeed" isQuestion defaultValue />,
  },
  { ...settingTexts('is_template'), permissions: ['isTemplate'], isShort: true, input: <SwitchInput field="isTemplate" /> },
  { title: formText('settings.show_titles'), isShort: true, input: <SwitchInput field="showTitle" defaultValue /> },
  { title: () => 'Inherit Survey Answers', isShort: true, input: <SwitchInput field="inheritSurveyAnswers" /> },
]
