import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import { toAliasItemInput } from '../card/aliasDisplayInfo'
import {
  ALIAS_IMAGE,
  ALIAS_SQUARE_IMAGE,
  CARD_BLOG,
  CARD_COURSE,
  CARD_CUSTOM_FIELDS_SUMMARY,
  CARD_DOCUMENT,
  CARD_DYNAMIC,
  CARD_EVENT,
  CARD_HEADER,
  CARD_IMAGE,
  CARD_IMAGE_SQUARE,
  CARD_LINK,
  CARD_LINK_TILE,
  CARD_MAP,
  CARD_META_CHANNEL,
  CARD_MOBILIZATION,
  CARD_MOBILIZE,
  CARD_PLEDGE,
  CARD_POSTBOX,
  CARD_RESEARCH,
  CARD_STORY,
  CARD_TEXT,
  CARD_VIDEO,
  CARD_VOTE_GALLERY,
} from '../card/cardTypes'
import type { AttachedContent, FormContent, PictureContent } from './attachedContent'
import { AttachKind } from './attachKinds'
import type { PostChapter } from './postChapter'
import { NOT_IN_NEWSFEED_TYPES } from './postTypes'

const {
  ATTACH_BLOG,
  ATTACH_COURSE,
  ATTACH_CUSTOM_FIELDS_SUMMARY,
  ATTACH_DOCUMENT,
  ATTACH_DYNAMIC_CARD,
  ATTACH_EVENT,
  ATTACH_HEADER,
  ATTACH_IMAGE,
  ATTACH_IMAGE_SQUARE,
  ATTACH_LINKTILE,
  ATTACH_MAP,
  ATTACH_META_CHANNEL,
  ATTACH_MOBILIZATION,
  ATTACH_MOBILIZE,
  ATTACH_PLEDGE,
  ATTACH_POSTBOX,
  ATTACH_RESEARCH,
  ATTACH_STORY_CARD,
  ATTACH_TEXT,
  ATTACH_VIDEO,
  ATTACH_VOTEGALLERY,
} = AttachKind

/** The types of the cards that forms of their own fill in. */
const FORM_CARDS: Record<FormContent['type'], string> = {
  [ATTACH_EVENT]: CARD_EVENT,
  [ATTACH_BLOG]: CARD_BLOG,
  [ATTACH_COURSE]: CARD_COURSE,
  [ATTACH_RESEARCH]: CARD_RESEARCH,
  [ATTACH_PLEDGE]: CARD_PLEDGE,
  [ATTACH_MOBILIZE]: CARD_MOBILIZE,
  [ATTACH_MOBILIZATION]: CARD_MOBILIZATION,
  [ATTACH_POSTBOX]: CARD_POSTBOX,
  [ATTACH_VOTEGALLERY]: CARD_VOTE_GALLERY,
  [ATTACH_LINKTILE]: CARD_LINK_TILE,
  [ATTACH_HEADER]: CARD_HEADER,
  [ATTACH_MAP]: CARD_MAP,
  [ATTACH_CUSTOM_FIELDS_SUMMARY]: CARD_CUSTOM_FIELDS_SUMMARY,
  [ATTACH_META_CHANNEL]: CARD_META_CHANNEL,
  [ATTACH_DYNAMIC_CARD]: CARD_DYNAMIC,
}

const PICTURE_CARDS = {
  [ATTACH_IMAGE]: { type: CARD_IMAGE, aliasType: ALIAS_IMAGE },
  [ATTACH_IMAGE_SQUARE]: { type: CARD_IMAGE_SQUARE, aliasType: ALIAS_SQUARE_IMAGE },
  [ATTACH_STORY_CARD]: { type: CARD_STORY, aliasType: ALIAS_IMAGE },
}

/** The first picture stands for all; a single one needs no list, except in a story. */
function pictureCard({ type: kind, data }: PictureContent): ContentCardInput {
  const { type, aliasType } = PICTURE_CARDS[kind]
  const isList = data.length > 1 || type === CARD_STORY
  return { type, mediaThumb: data[0].url, aliases: isList ? data.map(({ url }) => ({ thumb: '', type: aliasType, url })) : undefined }
}

function attachedCard(content: AttachedContent): ContentCardInput {
  switch (content.type) {
    case ATTACH_IMAGE:
    case ATTACH_IMAGE_SQUARE:
    case ATTACH_STORY_CARD:
      return pictureCard(content)
    case ATTACH_TEXT:
    case ATTACH_VIDEO: {
      const { url, title, description, image } = content.data
      const type = content.type === ATTACH_VIDEO ? CARD_VIDEO : CARD_LINK
      return { type, link: url, linkTitle: title, description, mediaThumb: image }
    }
    case ATTACH_DOCUMENT: {
      const { url, title, mediaThumb } = content.data
      return { type: CARD_DOCUMENT, link: url, linkTitle: title, mediaThumb }
    }
    default:
      return { type: FORM_CARDS[content.type], ...content.data, aliases: content.data.aliases?.map(toAliasItemInput) }
  }
}

/** A post as somebody has written it. */
export interface WrittenPost {
  title?: string
  body: string
  attachedContent?: AttachedContent
  /** Those that he has chosen; in the others the post follows its chapter. */
  settings: PostSettings
}

export type PostSettings = Pick<
  ContentCardInput,
  | 'isTemplate'
  | 'showCreateChildren'
  | 'showResourceHeader'
  | 'displayInNewsfeed'
  | 'displaySocialHeaders'
  | 'engagementTypes'
  | 'defaultViewType'
  | 'showTitle'
  | 'canMembersSuggestEdits'
  | 'protectionLevel'
>

/** The card that a post becomes. A form's own title and text take the place of those that were written beside it. */
export function buildCardInput({ title, body, attachedContent, settings }: WrittenPost, chapter?: PostChapter | null): ContentCardInput {
  const card: ContentCardInput = {
    ...settings,
    title: title?.trim() || undefined,
    body,
    inheritSurveyAnswers: chapter?.inheritSurveyAnswers || undefined,
    ...(attachedContent ? attachedCard(attachedContent) : { type: CARD_TEXT }),
  }
  return NOT_IN_NEWSFEED_TYPES.includes(card.type) ? { ...card, displayInNewsfeed: false } : card
}
