import { lazyScreen } from '../generic/lazyScreen'

export const NewPostContainer = lazyScreen(() => import('./NewPostContainer'))
export const AnnouncementForm = lazyScreen(() => import('./AnnouncementForm'))
export const CreatePostForm = lazyScreen(() => import('./CreatePostForm'))

export const CreateBlogForm = lazyScreen(() => import('./CreateBlogForm'))
export const CreateDynamicCardForm = lazyScreen(() => import('./CreateDynamicCardForm'))
export const CreateMetaChannelForm = lazyScreen(() => import('./CreateMetaChannelForm'))
export const UpdateMetaChannelForm = lazyScreen(() => import('./UpdateMetaChannelForm'))
