import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import type { FormCard } from '../forms/newPostFormProps'
import { AttachKind } from './attachKinds'
import { extractLinks, unescapeMarkdown } from './linkDetection'

const { ATTACH_DOCUMENT, ATTACH_FORM, ATTACH_IMAGE, ATTACH_IMAGE_SQUARE, ATTACH_STORY_CARD, ATTACH_TEXT, ATTACH_VIDEO } = AttachKind

export interface Picture {
  url: string
}

export interface PictureContent {
  type: typeof ATTACH_IMAGE | typeof ATTACH_IMAGE_SQUARE | typeof ATTACH_STORY_CARD
  /** The selected pictures, in display order. */
  data: readonly Picture[]
  /** All uploaded pictures, including deselected ones. */
  uploaded: readonly Picture[]
}

export interface LinkContent {
  type: typeof ATTACH_TEXT | typeof ATTACH_VIDEO
  /** The link was found in the post's text. Another attachment can replace it without asking, as the text still contains it. */
  isInText?: boolean
  /** The link as the author wrote it. The page's own URL may differ. */
  link?: string
  /** The page's metadata. */
  data: {
    url: string
    title?: string | null
    description?: string | null
    image?: string | null
    author?: string | null
    publisher?: string | null
  }
}

export interface DocumentContent {
  type: typeof ATTACH_DOCUMENT
  data: { url: string; title: string; mediaThumb?: string }
}

/** An alias with data that only the preview needs. */
export interface AttachedAlias extends AliasItemInput {
  bgImage?: string | null
  cardPrompt?: string | null
}

export interface FormContent {
  type: typeof ATTACH_FORM
  data: FormCard & { type: string }
}

/** The attachment of a post. There can only be one. */
export type AttachedContent = PictureContent | LinkContent | DocumentContent | FormContent

const PICTURES: readonly AttachKind[] = [ATTACH_IMAGE, ATTACH_IMAGE_SQUARE, ATTACH_STORY_CARD]

export const isPictures = (content: AttachedContent | undefined): content is PictureContent =>
  content !== undefined && PICTURES.includes(content.type)

/** New pictures are selected immediately, and added to existing ones of the same type. */
export function addPictures(content: AttachedContent | undefined, type: PictureContent['type'], added: readonly Picture[]): PictureContent {
  const current = isPictures(content) && content.type === type ? content : { data: [], uploaded: [] }
  return { type, data: [...current.data, ...added], uploaded: [...current.uploaded, ...added] }
}

/** Adds a picture to the end of the selection, or deselects it. The only selected picture can't be deselected. */
export function togglePicture(content: PictureContent, { url }: Picture): PictureContent {
  const others = content.data.filter((picture) => picture.url !== url)
  const isChosen = others.length < content.data.length
  if (isChosen && others.length === 0) return content
  return { ...content, data: isChosen ? others : [...content.data, { url }] }
}

/** Updates a link or file, unless another attachment has replaced it in the meantime. */
export const changeContent = <Content extends LinkContent | DocumentContent>(
  current: AttachedContent | undefined,
  { type, data: { url } }: Content,
  data: Partial<Content['data']>,
) =>
  current?.type === type && (current as Content).data.url === url
    ? ({ ...current, data: { ...current.data, ...data } } as Content)
    : current

/**
 * Whether the author has replaced the attached link in the text with another one to the same site. Both previews may look the same, so the
 * author wouldn't notice that the old one is posted. If the link is only deleted, its preview stays.
 */
export function isReplacedInText(content: AttachedContent | undefined, text: string): boolean {
  if (!content || !('isInText' in content) || !content.link || unescapeMarkdown(text).includes(content.link)) return false
  const site = content.link.split('/')[0]
  return extractLinks(text).some((link) => link.startsWith(`${site}/`))
}
