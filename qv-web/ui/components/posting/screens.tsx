import type { CustomFieldValueInput } from 'qv-core/graphql/generated/schemaTypes'
import type { CardBodyProps } from '../card/cardKinds'
import type { ContentCard } from '../card/contentCard'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'

export const MobilizationBody = lazyScreen<Pick<CardBodyProps, 'card'>>(() => import('./MobilizationBody'))
export const PostingCard = notBuiltYet('Posting')

interface PostingOptions {
  postingCard?: Pick<ContentCard, '_id' | 'url' | 'title'> | null
  postingData: unknown
  formSpecUrl?: string | null
  mobilizationCard: ContentCard
  initialView: 'details' | 'edit'
}
export const PostingDetailsPanel = notBuiltYet<SidebarPanelProps<PostingOptions>>('Posting')
export const ApplicantsPanel = notBuiltYet<SidebarPanelProps<{ postingCardUrl: string }>>('Applicants')
export const MyApplicationPanel = notBuiltYet<SidebarPanelProps<{ postingCardUrl: string }>>('Your application')

/** What the application form of the right sidebar is opened with. */
export interface ApplicationOptions {
  postingType: 'JOB' | 'VOLUNTEER'
  /** The card that describes the form, where the posting has its own. */
  formSpecUrl?: string | null
  posting: { title?: string | null; company?: string | null; companyWebsite?: string | null }
  /** Sends the answers. When it rejects, the form stays as it is. */
  onSubmit(answers: CustomFieldValueInput[]): unknown
}
export const PostingApplicationForm = lazyScreen(() => import('./application/PostingApplicationForm'))
