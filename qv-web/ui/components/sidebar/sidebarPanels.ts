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
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

export interface SidebarPanelProps {
  options: SidebarState['options']
  /** To be called when the panel has changed something. */
  afterUpdate: SidebarState['passThruFunc']
}

interface SidebarPanel {
  title?: string
  panel: ComponentType<SidebarPanelProps>
}

/** The sidebar's panels with the titles they have unless somebody sets another. */
export const SIDEBAR_PANELS: Record<string, SidebarPanel> = {
  [SIDEBAR_OPTIMIZE]: { title: 'Optimize Profile', panel: notBuiltYet('Your profile') },
  [SIDEBAR_FORM]: { panel: notBuiltYet('Form') },
  [SIDEBAR_POSTING]: { title: 'Posting Details', panel: notBuiltYet('Posting') },
  [SIDEBAR_APPLICANTS]: { title: 'Job Applicants', panel: notBuiltYet('Applicants') },
  [SIDEBAR_APPLICANT]: { title: 'Job Applicant', panel: notBuiltYet('Your application') },
  [SIDEBAR_SUGGESTED]: { panel: notBuiltYet('Suggestions') },
  [SIDEBAR_COMMENTS]: { panel: lazyScreen(() => import('../comment/CommentsDrawer')) },
  [SIDEBAR_PROMPTS]: { panel: notBuiltYet('Channels') },
  [SIDEBAR_EVENT]: { title: 'Event Details', panel: notBuiltYet('Event') },
  [SIDEBAR_EVENT_OLD]: { panel: notBuiltYet('Event') },
}
