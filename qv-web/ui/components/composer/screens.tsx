import { lazyScreen } from '../generic/lazyScreen'

export const NewPostContainer = lazyScreen(() => import('./NewPostContainer'))
export const AnnouncementForm = lazyScreen(() => import('./AnnouncementForm'))
export const CreatePostForm = lazyScreen(() => import('./CreatePostForm'))

export const CreateBlogForm = lazyScreen(() => import('./CreateBlogForm'))
export const CreateDynamicCardForm = lazyScreen(() => import('./CreateDynamicCardForm'))
export const CreateGroupForm = lazyScreen(() => import('./CreateGroupForm'))
export const CreateHeaderForm = lazyScreen(() => import('./CreateHeaderForm'))
export const CreateMapForm = lazyScreen(() => import('./CreateMapForm'))
export const CreateMetaChannelForm = lazyScreen(() => import('./CreateMetaChannelForm'))
export const CreateResearchForm = lazyScreen(() => import('./CreateResearchForm'))
export const ResearchPreview = lazyScreen(() => import('./ResearchPreview'))
export const UpdateMetaChannelForm = lazyScreen(() => import('./UpdateMetaChannelForm'))
