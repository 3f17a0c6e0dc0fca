import type { EditField } from '../../../editing/EditFields'
import { ChoiceInput, OneOfInput, PicturesInput, SwitchInput, TextInput } from '../../../editing/inputs'
import { getChapterButtons } from '../../cardPresentation'
import { describedAs, formText, postText } from '../texts'
import { CardAggregationInput, TagAggregationInput } from './aggregationInputs'
import { AnonymousInput, PostingInput, PostTypesInput } from './chapterInputs'
import { ENGAGEMENTS, FILTERS, REFERENCES, VIEWS, VOTES } from './choices'

export const CHAPTER_INFO: EditField[] = [
  {
    title: () => 'Prompt',
    rights: ['prompt'],
    input: <TextInput member="prompt" maxLength={256} placeholder={formText('chapterInfo.prompt_for_action')} />,
  },
  { title: formText('chapterInfo.thumbnail_and_cover'), rights: ['mediaThumb', 'mediaIcon'], input: <PicturesInput /> },
  {
    title: () => 'Description',
    rights: ['description'],
    input: <TextInput member="description" maxLength={470} placeholder={formText('chapterInfo.short_summary')} />,
  },
]

export const CHAPTER_SETTINGS: EditField[] = [
  { ...describedAs('posting'), rights: ['allowPostbox'], input: <PostingInput /> },
  {
    title: () => 'Short Title',
    subtitle: () => 'Shortened version of title',
    input: <TextInput member="shortTitle" placeholder={() => 'Enter short title'} />,
  },
  { ...describedAs('anonymous'), rights: ['displaySocialHeaders'], input: <AnonymousInput /> },
  { ...describedAs('voting'), rights: ['voteTypes'], input: <ChoiceInput member="voteTypes" choices={VOTES} isSingle /> },
]

export const CHAPTER_ADVANCED: EditField[] = [
  {
    ...describedAs('notify_users'),
    rights: ['sendNotifications'],
    isShort: true,
    input: <SwitchInput member="sendNotifications" isUsual />,
  },
  {
    ...describedAs('filters'),
    rights: ['filterTypes', 'defaultFilter'],
    input: (
      <>
        <ChoiceInput member="filterTypes" choices={FILTERS} />
        <OneOfInput member="defaultFilter" list="filterTypes" choices={FILTERS} title={formText('settings.filters.default')} />
      </>
    ),
  },
  {
    ...describedAs('views'),
    rights: ['viewTypes', 'defaultViewType'],
    input: (
      <>
        <ChoiceInput member="viewTypes" choices={VIEWS} />
        <OneOfInput member="defaultViewType" list="viewTypes" choices={VIEWS} title={formText('settings.views.default')} />
      </>
    ),
  },
  {
    ...describedAs('engagement'),
    rights: ['engagementTypes'],
    input: <ChoiceInput member="engagementTypes" choices={ENGAGEMENTS} usual={() => getChapterButtons(null)} />,
  },
  { ...describedAs('post_types'), rights: ['postTypes'], input: <PostTypesInput /> },
  { ...describedAs('card_aggregation'), rights: ['cardAggregation'], input: <CardAggregationInput /> },
  { ...describedAs('tag_aggregation'), rights: ['tagAggregation'], input: <TagAggregationInput /> },
  {
    ...describedAs('default_ref_header'),
    rights: ['displayReference'],
    input: <ChoiceInput member="displayReference" choices={REFERENCES} keepSelectedInOptions />,
  },
  {
    title: postText('display_in_newsfeed'),
    rights: ['displayInNewsfeed'],
    isShort: true,
    input: <SwitchInput member="displayInNewsfeed" isQuestion isUsual />,
  },
  { ...describedAs('is_template'), rights: ['isTemplate'], isShort: true, input: <SwitchInput member="isTemplate" /> },
  { title: formText('settings.show_titles'), isShort: true, input: <SwitchInput member="showTitle" isUsual /> },
  { title: () => 'Inherit Survey Answers', isShort: true, input: <SwitchInput member="inheritSurveyAnswers" /> },
]
