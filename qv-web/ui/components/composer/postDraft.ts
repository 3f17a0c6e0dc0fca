import { userSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { type DraftPart, type DraftParts, hasChanges } from '../editing/storedFormDraft'
import type { WrittenPost } from './cardInput'
import type { PostDestination } from './useSubmitPost'

export interface PostDraft extends WrittenPost {
  /** The open URL field, and the type of post that it is for. */
  linkField?: { type: string; text: string }
  /** Unfinished forms by card type. They stay here while the user edits the post or chooses another type. */
  forms?: FormDrafts
  /** The type whose form replaces the fields. */
  panel?: string
}

export type FormDrafts = Readonly<Record<string, DraftParts>>

export function withoutForm(forms: FormDrafts, type: string): FormDrafts {
  const { [type]: _removed, ...others } = forms
  return others
}

/** Changes one part of a form. A form without changes isn't a draft. */
export function withFormPart(forms: FormDrafts, type: string, name: string, part: DraftPart): FormDrafts {
  const parts = { ...forms[type], [name]: part }
  if (hasChanges(parts)) return { ...forms, [type]: parts }
  return type in forms ? withoutForm(forms, type) : forms
}

type Destination = Pick<PostDestination, 'chapter' | 'feedUrl' | 'distinctChannelDestination'>

/** Identifies the destination of a post, and with it the draft. */
export const postDraftKey = ({ feedUrl, chapter, distinctChannelDestination }: Destination) =>
  feedUrl ?? chapter?.url ?? distinctChannelDestination?.groupId ?? ''

/** Stores the draft of a post for each destination, so that it survives a reload. */
export function postDraftStorage(userId: string | undefined, draftKey: string) {
  const storage = userSessionStorage(userId ?? '', `post ${draftKey}`)
  let lastSaved = storage.read()
  return {
    read: (): PostDraft | undefined => JSON.parse(storage.read() || 'null') ?? undefined,
    save(post: PostDraft | undefined) {
      lastSaved = post ? JSON.stringify(post) : ''
      storage.write(lastSaved)
    },
    /** Don't clear a newer draft that was started while this post was being sent. */
    clear() {
      if (storage.read() === lastSaved) storage.write('')
    },
  }
}
