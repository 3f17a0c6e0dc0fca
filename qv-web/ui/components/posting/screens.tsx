// What a posting tells, and what is asked of who applies for it, stands on a card: `useFormSpec` reads it,
// `CustomFieldRenderer` draws it.
// A posting lies below the post that calls people to it, and its tasks lie below the posting, where only its editors and
// those who were accepted see them. None of them has a page of its own: what leads to one leads to its post.

import type { CustomFieldValueInput } from 'qv-core/graphql/generated/schemaTypes'
import type { CardBodyProps } from '../card/cardKinds'
import type { ContentCard } from '../card/contentCard'
import type { NewPostFormProps } from '../composer/forms/newPostFormProps'
import { lazyScreen, preloadedScreen } from '../generic/lazyScreen'

export const MobilizationBody = preloadedScreen<Pick<CardBodyProps, 'card'>>(() => import('./MobilizationBody'))
export const CreatePostingForm = lazyScreen<NewPostFormProps>(() =>
  import('./CreatePostingForm').then((form) => ({ default: form.CreatePostingForm })),
)
export const CreateVolunteerPostingForm = lazyScreen<NewPostFormProps>(() =>
  import('./CreatePostingForm').then((form) => ({ default: form.CreateVolunteerPostingForm })),
)

export interface PostingOptions {
  postingCard?: Pick<ContentCard, '_id'> | null
  /** The post that calls people to the posting. */
  mobilizationCard: Pick<ContentCard, 'url'>
  initialView: 'details' | 'edit' | 'tasks'
  tab?: 'tasks' | 'details'
}
export const PostingDetailsPanel = lazyScreen(() => import('./PostingDetailsPanel'))

export interface ApplicationsOptions {
  postingCardUrl: string
  jobTitle?: string | null
}
interface ApplicationsPanelProps {
  options: ApplicationsOptions
}
export const ApplicantsPanel = lazyScreen<ApplicationsPanelProps>(() =>
  import('./ApplicationsPanel').then((panels) => ({ default: panels.ApplicantsPanel })),
)
export const MyApplicationPanel = lazyScreen<ApplicationsPanelProps>(() =>
  import('./ApplicationsPanel').then((panels) => ({ default: panels.MyApplicationPanel })),
)

/** What the application form of the right sidebar is opened with. */
export interface ApplicationOptions {
  postingType: 'JOB' | 'VOLUNTEER'
  /** The card that describes the form, where the posting has its own. */
  formSpecUrl?: string | null
  posting: { _id: string; title?: string | null; company?: string | null; companyWebsite?: string | null }
  /** Sends the answers. When it rejects, the form stays as it is. */
  onSubmit(answers: CustomFieldValueInput[]): unknown
}
export const PostingApplicationForm = lazyScreen(() => import('./application/PostingApplicationForm'))

export const PostingFormSpecGenerator = lazyScreen(() => import('./PostingFormSpecGenerator'))
