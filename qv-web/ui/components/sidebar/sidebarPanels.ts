import type { ComponentType } from 'react'
import type { SidebarState } from '../../dsc/sidebar/SidebarProvider'
import {
  SIDEBAR_APPLICANT,
  SIDEBAR_APPLICANTS,
  SIDEBAR_COMMENTS,
  SIDEBAR_EVENT,
  SIDEBAR_EVENT_OLD,
  SIDEBAR_FORM,
  SIDEBAR_OPTIMIZE,
  SIDEBAR_POSTING,
  SIDEBAR_PROMPTS,
  SIDEBAR_SUGGESTED,
} from '../../dsc/sidebar/sidebarTypes'
import { CommentsDrawer } from '../comment/screens'
import { PostingSuggested } from '../discovery/screens'
import { EventGroupDetailsSidebar, EventListingDetailsSidebar } from '../event/screens'
import { PromptsPanel } from '../feed/screens'
import { SidebarFormDrawer } from '../form/screens'
import { OptimizeProfile } from '../optimizer/screens'
import { ApplicantsPanel, MyApplicationPanel, PostingDetailsPanel } from '../posting/screens'

export interface SidebarPanelProps<Options = unknown> {
  /** The options that the panel was opened with. */
  options: Options
  /** Call this after the panel has changed something. */
  afterUpdate: SidebarState['passThruFunc']
}

/** The sidebar's panels and their default titles. */
export const SIDEBAR_PANELS = {
  [SIDEBAR_OPTIMIZE]: { title: 'Optimize Profile', panel: OptimizeProfile },
  [SIDEBAR_FORM]: { panel: SidebarFormDrawer },
  [SIDEBAR_POSTING]: { title: 'Posting Details', panel: PostingDetailsPanel },
  [SIDEBAR_APPLICANTS]: { title: 'Job Applicants', panel: ApplicantsPanel },
  [SIDEBAR_APPLICANT]: { title: 'Job Applicant', panel: MyApplicationPanel },
  [SIDEBAR_SUGGESTED]: { panel: PostingSuggested },
  [SIDEBAR_COMMENTS]: { panel: CommentsDrawer },
  [SIDEBAR_PROMPTS]: { panel: PromptsPanel },
  [SIDEBAR_EVENT]: { title: 'Event Details', panel: EventGroupDetailsSidebar },
  [SIDEBAR_EVENT_OLD]: { panel: EventListingDetailsSidebar },
} satisfies Record<string, { title?: string; panel: ComponentType<never> }>
