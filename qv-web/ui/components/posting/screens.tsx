// The forms for a posting and for an application are described by a card: `useFormSpec` reads it, `CustomFieldRenderer` renders it.
// A posting is announced by a post. Only the editors of the posting and accepted applicants see its tasks. Postings, tasks and applications
// have no pages of their own: links to them lead to the post.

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
  /** The post that announces the posting. */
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

/** Options of the application form in the right sidebar. */
export interface ApplicationOptions {
  postingType: 'JOB' | 'VOLUNTEER'
  /** The card that describes the form, if the posting has its own. */
  formSpecUrl?: string | null
  posting: { _id: string; title?: string | null; company?: string | null; companyWebsite?: string | null }
  /** Sends the answers. If it rejects, the form stays open. */
  onSubmit(answers: CustomFieldValueInput[]): unknown
}
export const PostingApplicationForm = lazyScreen(() => import('./application/PostingApplicationForm'))

export const PostingFormSpecGenerator = lazyScreen(() => import('./PostingFormSpecGenerator'))
