import type { UpdateCardMutationVariables } from 'qv-core/graphql/card/generated/mutations'
import type { CardToEditQuery } from 'qv-core/graphql/card/generated/queries'
import type {
  AliasItemInput,
  DashboardContentItemInput,
  MenuItemInput,
  UpdateCustomFieldsInput,
} from 'qv-core/graphql/generated/schemaTypes'
import { withoutTypename } from 'qv-core/utilities/objects'
import { type EditedField, toEditedFields } from '../../group/customSignup/questionList'
import { getLessonState } from '../../quest/builder/lessonState'
import { getActiveVoteTypes } from '../../voting/voteTypes'
import { CARD_LINK } from '../cardTypes'
import { getMajorVersion } from '../cardVersion'

/** A card as loaded for editing. */
export type EditedCard = NonNullable<CardToEditQuery['cardByUrl']>

type UpdateInput = Omit<UpdateCardMutationVariables, 'before' | 'seen'>
type Settings = NonNullable<EditedCard['library_settings']>

type LibraryList = 'sidebarMenu' | 'dashboardContentItems' | 'customSignupFields'

/** Fields of the mutation that no form based on `getEditState` changes. */
type ChangedElsewhere =
  | ('cardID' | 'cardUrl' | 'shortCode' | 'deleteCard' | 'pinned' | 'hideDate' | 'openInModal' | 'meta')
  | ('labelText' | 'removeLabel' | 'allowLabels' | 'customRoles' | 'autoFollowCards' | 'autoFollowUsers' | 'dashboardMenu')
  | ('formSpecificationSettings' | 'postingSettings' | 'mobilizationSettings' | 'pledgeItems')
  | ('eventSettings' | 'eventOverviewDetails' | 'timeAndPlaceSettings')

/** The values of an edit form. Fields that weren't loaded are absent until the user sets them. */
export interface CardEditState
  extends Omit<
    UpdateInput,
    ChangedElsewhere | 'authorID' | 'aliases' | 'customFields' | 'cardAggregation' | 'tagAggregation' | LibraryList
  > {
  author?: EditedCard['author']
  aliases?: AliasItemInput[]
  customFields?: UpdateCustomFieldsInput & { values: NonNullable<UpdateCustomFieldsInput['values']> }
  cardAggregation?: Settings['cardAggregation']
  tagAggregation?: Settings['tagAggregation']
  sidebarMenu?: MenuItemInput[]
  dashboardContentItems?: DashboardContentItemInput[]
  customSignupFields?: EditedField[]
  /** A link that is typed but not added yet. */
  typedLink?: { label: string; address: string }
}

const CARD_FIELDS = [
  'body',
  'description',
  'prompt',
  'rankOrder',
  'sendNotifications',
  'showTitle',
  'shortTitle',
  'verticalScrolling',
  'inheritSurveyAnswers',
  'isTemplate',
] as const

const SETTINGS_FIELDS = [
  'allowPostbox',
  'postboxRoleWhiteList',
  'postTypes',
  'engagementTypes',
  'filterTypes',
  'defaultFilter',
  'viewTypes',
  'defaultViewType',
  'displayReference',
  'displaySocialHeaders',
  'displayInNewsfeed',
  'showCreateChildren',
  'showResourceHeader',
  'accessRoleWhitelist',
  'protectionLevel',
  'cardAggregation',
  'tagAggregation',
  'memberStyle',
  'initialSubscriptions',
  'recommendations',
] as const

const pick = <Part extends object, Name extends keyof Part>(part: Part | null | undefined, names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, part?.[name]])) as { [Each in Name]: Part[Each] | undefined }

/** Some queries only load the typename of an alias. */
const getAliases = ({ aliases }: EditedCard) => (aliases?.every((alias) => 'url' in alias) ? (aliases as AliasItemInput[]) : undefined)

/** The card's answers to the questions of its library. */
function getAnswers({ customFields, rootLibrary }: EditedCard): CardEditState['customFields'] {
  const set = rootLibrary && customFields?.find(({ parent }) => parent?._id === rootLibrary._id)
  return set ? { parentUrl: rootLibrary.url, values: (set.values ?? []).map(withoutTypename) } : undefined
}

/** Makes the compiler report a field that `getEditState` forgets, as its input would start empty. */
type CompleteState = { [Name in keyof Omit<Required<CardEditState>, 'typedLink'>]: CardEditState[Name] }

/** The initial values of the edit forms. */
export function getEditState(card: EditedCard): CardEditState {
  const { vs, type, title, links, media, library_settings: settings, vote_settings: votes } = card
  const isOld = vs !== undefined && getMajorVersion(vs) < 1
  const { courseItems, creationItems, surveyQuestions } = getLessonState(card)
  const state: CompleteState = {
    type,
    ...pick(card, CARD_FIELDS),
    ...pick(settings, SETTINGS_FIELDS),
    author: card.author,
    title: isOld && type === CARD_LINK ? '' : title,
    linkTitle: isOld ? title : links?.title,
    link: links?.source,
    mediaIcon: media?.icon,
    mediaThumb: media?.thumb,
    mediaLogoLight: media?.logoLight,
    mediaLogoDark: media?.logoDark,
    mediaFavicon: media?.favicon,
    mediaWebclip: media?.webclip,
    voteTypes: getActiveVoteTypes(votes),
    canMembersSuggestEdits: card.canMembersSuggestEdits ?? card.currentUserCanSuggestEdit,
    aliases: getAliases(card),
    customFields: getAnswers(card),
    sidebarMenu: settings?.sidebarMenu?.map(withoutTypename),
    dashboardContentItems: settings?.dashboardContentItems?.map(withoutTypename),
    customSignupFields: toEditedFields(settings?.customSignupFields),
    courseItems,
    creationItems,
    surveyQuestions,
  }
  return Object.fromEntries(Object.entries(state).filter(([, value]) => value !== undefined))
}
