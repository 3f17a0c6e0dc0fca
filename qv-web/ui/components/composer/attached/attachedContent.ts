import type { AliasItemInput } from 'qv-core/graphql/generated/schemaTypes'
import type { FormCard } from '../forms/newPostFormProps'
import { AttachKind } from './attachKinds'

const { ATTACH_DOCUMENT, ATTACH_FORM, ATTACH_IMAGE, ATTACH_IMAGE_SQUARE, ATTACH_STORY_CARD, ATTACH_TEXT, ATTACH_VIDEO } = AttachKind

export interface Picture {
  url: string
}

export interface PictureContent {
  type: typeof ATTACH_IMAGE | typeof ATTACH_IMAGE_SQUARE | typeof ATTACH_STORY_CARD
  /** The chosen ones, in the order in which the post shows them. */
  data: readonly Picture[]
  /** All that were uploaded. */
  uploaded: readonly Picture[]
}

export interface LinkContent {
  type: typeof ATTACH_TEXT | typeof ATTACH_VIDEO
  /** What the page tells about itself. */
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

/** With what only the preview shows. */
export interface AttachedAlias extends AliasItemInput {
  bgImage?: string | null
  cardPrompt?: string | null
}

export interface FormContent {
  type: typeof ATTACH_FORM
  data: FormCard & { type: string }
}

/** The one thing that goes with the text of a post. */
export type AttachedContent = PictureContent | LinkContent | DocumentContent | FormContent

const PICTURES: readonly AttachKind[] = [ATTACH_IMAGE, ATTACH_IMAGE_SQUARE, ATTACH_STORY_CARD]

export const isPictures = (content: AttachedContent | undefined): content is PictureContent =>
  content !== undefined && PICTURES.includes(content.type)

/** New pictures are chosen at once, and join those of the same kind that are there. */
export function addPictures(content: AttachedContent | undefined, type: PictureContent['type'], added: readonly Picture[]): PictureContent {
  const present = isPictures(content) && content.type === type ? content : { data: [], uploaded: [] }
  return { type, data: [...present.data, ...added], uploaded: [...present.uploaded, ...added] }
}

/** Takes a picture into the post, as its last, or out of it. One has to stay. */
export function togglePicture(content: PictureContent, { url }: Picture): PictureContent {
  const others = content.data.filter((picture) => picture.url !== url)
  const isChosen = others.length < content.data.length
  if (isChosen && others.length === 0) return content
  return { ...content, data: isChosen ? others : [...content.data, { url }] }
}

/** What has changed of a link or a file, unless something else has taken its place meanwhile. */
export const changeContent = <Content extends LinkContent | DocumentContent>(
  present: AttachedContent | undefined,
  { type }: Content,
  data: Partial<Content['data']>,
) => (present?.type === type ? ({ ...present, data: { ...present.data, ...data } } as Content) : present)
