import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { DistinctChannel } from '../group/group'

export const NewPostContainer = lazyScreen(() => import('./NewPostContainer'))
export const AnnouncementForm = lazyScreen(() => import('./AnnouncementForm'))

interface CreatePostFormProps {
  type: string
  distinctChannelDestination: DistinctChannel
  closeModalHandler(): void
}
export const CreatePostForm = notBuiltYet<CreatePostFormProps>('New post')
