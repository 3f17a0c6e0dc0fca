import { unsentText } from 'qv-core/utilities/unsentText'
import type { WrittenPost } from './cardInput'
import type { PostDestination } from './useSubmitPost'

export interface PostDraft extends WrittenPost {
  /** The field for an address, while it is open for a post of this type. */
  linkField?: { type: string; text: string }
}

type Destination = Pick<PostDestination, 'chapter' | 'feedUrl' | 'distinctChannelDestination'>

/** Where a post goes, as one word. */
export const postDraftKey = ({ feedUrl, chapter, distinctChannelDestination }: Destination) =>
  feedUrl ?? chapter?.url ?? distinctChannelDestination?.groupId ?? ''

/** Keeps a post that somebody has begun for one place, so that it is still there when the page is loaded again. */
export function postDraftStorage(userId: string | undefined, draftKey: string) {
  const unsent = unsentText(userId ?? '', `post ${draftKey}`)
  let own = unsent.read()
  return {
    read: (): PostDraft | undefined => JSON.parse(unsent.read() || 'null') ?? undefined,
    save(post: PostDraft | undefined) {
      own = post ? JSON.stringify(post) : ''
      unsent.keep(own)
    },
    /** When this post has gone out late, another one may have been begun in its place. */
    clear() {
      if (unsent.read() === own) unsent.keep('')
    },
  }
}
