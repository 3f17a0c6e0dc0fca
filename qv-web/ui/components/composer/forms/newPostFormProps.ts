import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentType } from 'react'
import type { ContentCard } from '../../card/contentCard'
import type { AttachedAlias } from '../attached/attachedContent'
import type { PostChapter } from '../postChapter'

/** The card fields that a form fills in. Its type and location are already known. */
export interface FormCard extends Omit<ContentCardInput, 'type' | 'aliases' | 'parentUrl' | 'distinctChannelDestination'> {
  /** Set if the card's type differs from that of the form. */
  type?: string
  aliases?: readonly AttachedAlias[]
}

/** The props of a form that creates a card. */
export interface NewPostFormProps {
  /** The chapter that the card is posted in. Undefined for a group's channel that may not exist yet. */
  chapter?: PostChapter | null
  /** The group to which the chapter or channel belongs. */
  groupId?: string
  /** The title that was written before the form was opened. */
  title?: string
  /** Creates the card. If that fails, the error is shown, the form stays open and the result is undefined. */
  submit(card: FormCard): Promise<ContentCard | undefined>
  /** The card, or a file that belongs to it, is still being sent. */
  isSending: boolean
  /** Closes the form without creating a card. */
  close(): void
}

export interface CreateForm {
  /** Missing for types without any options, which only have a preview. */
  Form?: ComponentType<NewPostFormProps>
  /** Opens the form in a full-screen modal instead of a panel in the composer. */
  isFullScreen?: boolean
  /** If set, the card isn't sent immediately but attached to the post, and previewed like this. */
  Preview?: ComponentType<{ card: FormCard }>
}
