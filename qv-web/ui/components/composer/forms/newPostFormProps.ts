import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'
import type { ComponentType } from 'react'
import type { ContentCard } from '../../card/contentCard'
import type { AttachedAlias } from '../attached/attachedContent'
import type { PostChapter } from '../postChapter'

/** The members of a card that a form has filled in. Its kind and its place are known. */
export interface FormCard extends Omit<ContentCardInput, 'type' | 'aliases' | 'parentUrl' | 'distinctChannelDestination'> {
  /** Where the card is of another kind than its form. */
  type?: string
  aliases?: readonly AttachedAlias[]
}

/** What a form gets that makes a card of one kind. */
export interface NewPostFormProps {
  /** Where the card will lie, with what it takes from there. Absent in a group's channel that may not be there yet. */
  chapter?: PostChapter | null
  /** The group to which that place belongs. */
  groupId?: string
  /** What was written above the post before the form was opened. */
  title?: string
  /** The text that was written before the form was opened. It stays in the composer if the form doesn't use it. */
  body?: string
  /** Hands the card over. A refusal is said, and the form stays as it is: then there is no card in the answer. */
  submit(card: FormCard): Promise<ContentCard | undefined>
  /** The card is on its way, or a file for it. */
  isSending: boolean
  /** Leaves the form without a card. */
  close(): void
}

export interface CreateForm {
  /** Absent while it is still to come, and where there is nothing to ask: then there is a preview alone. */
  Form?: ComponentType<NewPostFormProps>
  /** Lies over the page, in place of a panel in the post that is being written. */
  isFullScreen?: boolean
  /** With it the card isn't sent at once but goes with the post that is being written, where it is shown like this. */
  Preview?: ComponentType<{ card: FormCard }>
}
