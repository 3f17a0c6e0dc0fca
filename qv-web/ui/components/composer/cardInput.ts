import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import { getCardFacts } from 'qv-core/rules/cardFacts'
import { toAliasItemInput } from '../card/aliases/aliasDisplayInfo'
import {
  ALIAS_IMAGE,
  ALIAS_SQUARE_IMAGE,
  CARD_CUSTOM_FIELDS_SUMMARY,
  CARD_DOCUMENT,
  CARD_DYNAMIC,
  CARD_GROUP,
  CARD_HEADER,
  CARD_IMAGE,
  CARD_IMAGE_SQUARE,
  CARD_LINK,
  CARD_LINK_TILE,
  CARD_MAP,
  CARD_META_CHANNEL,
  CARD_POSTBOX,
  CARD_STORY,
  CARD_TEXT,
  CARD_VIDEO,
} from '../card/cardTypes'
import type { AttachedContent, PictureContent } from './attached/attachedContent'
import { AttachKind } from './attached/attachKinds'
import type { PostChapter } from './postChapter'

const { ATTACH_DOCUMENT, ATTACH_FORM, ATTACH_IMAGE, ATTACH_IMAGE_SQUARE, ATTACH_STORY_CARD, ATTACH_TEXT, ATTACH_VIDEO } = AttachKind

const PICTURE_CARDS = {
  [ATTACH_IMAGE]: { type: CARD_IMAGE, aliasType: ALIAS_IMAGE },
  [ATTACH_IMAGE_SQUARE]: { type: CARD_IMAGE_SQUARE, aliasType: ALIAS_SQUARE_IMAGE },
  [ATTACH_STORY_CARD]: { type: CARD_STORY, aliasType: ALIAS_IMAGE },
}

/** The first picture is the thumbnail. A single picture isn't stored as a list, except in a story. */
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
    case ATTACH_FORM:
      return { ...content.data, aliases: content.data.aliases?.map(toAliasItemInput) }
  }
}

/** A post as it was written, before it is converted to a card. */
export interface WrittenPost {
  title?: string
  body: string
  attachedContent?: AttachedContent
  /** Only settings that the author has changed. For all others, the post follows its chapter. */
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
  | 'customFields'
>

const TYPES_WITHOUT_TEXT: readonly string[] = [
  CARD_LINK_TILE,
  CARD_HEADER,
  CARD_MAP,
  CARD_CUSTOM_FIELDS_SUMMARY,
  CARD_GROUP,
  CARD_META_CHANNEL,
  CARD_POSTBOX,
  CARD_DYNAMIC,
]

/** Whether a card of this type shows the post's text. */
export const showsText = (type: string | null | undefined) => !TYPES_WITHOUT_TEXT.includes(type ?? '')

/** Converts a post to the input for a new card. Title and text of an attached form take priority over those of the post. */
export function buildCardInput({ title, body, attachedContent, settings }: WrittenPost, chapter?: PostChapter | null): ContentCardInput {
  const attached: ContentCardInput = attachedContent ? attachedCard(attachedContent) : { type: CARD_TEXT }
  return {
    ...settings,
    title: title?.trim() || undefined,
    body: showsText(attached.type) ? body : '',
    inheritSurveyAnswers: chapter?.inheritSurveyAnswers || undefined,
    // Types that aren't news by default ignore the chapter's newsfeed setting. They only become news if the user chose so in their form.
    ...(getCardFacts(attached.type).news && { displayInNewsfeed: false }),
    ...attached,
  }
}
