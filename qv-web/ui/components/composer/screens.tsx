import { lazyScreen } from '../generic/lazyScreen'

export const NewPostContainer = lazyScreen(() => import('./NewPostContainer'))
export const AnnouncementForm = lazyScreen(() => import('./AnnouncementForm'))
export const CreatePostForm = lazyScreen(() => import('./CreatePostForm'))

export const CreateBlogForm = lazyScreen(() => import('./forms/CreateBlogForm'))
export const CreateDynamicCardForm = lazyScreen(() => import('./forms/CreateDynamicCardForm'))
export const CreateGroupForm = lazyScreen(() => import('./forms/CreateGroupForm'))
export const CreateHeaderForm = lazyScreen(() => import('./forms/CreateHeaderForm'))
export const CreateMapForm = lazyScreen(() => import('./forms/CreateMapForm'))
export const CreateMetaChannelForm = lazyScreen(() => import('./forms/CreateMetaChannelForm'))
export const CreateResearchForm = lazyScreen(() => import('./forms/CreateResearchForm'))
export const ResearchPreview = lazyScreen(() => import('./forms/ResearchPreview'))
export const UpdateMetaChannelForm = lazyScreen(() => import('./forms/UpdateMetaChannelForm'))
