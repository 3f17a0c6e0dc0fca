import type { ComponentType } from 'react'
import { CreateGroupFlow, EditGroupFlow } from '../group/screens'
import { PostingApplicationForm } from '../posting/screens'
import type { SidebarPanelProps } from '../sidebar/sidebarPanels'
import type { SidebarFormOptions } from './screens'

/** The forms that open in the right sidebar. Each gets the options it was opened with. */
const FORMS: Record<string, ComponentType<{ options: SidebarFormOptions }>> = {
  creategroup: CreateGroupFlow,
  editgroup: EditGroupFlow,
  applyPosting: PostingApplicationForm,
}

export default function SidebarFormDrawer({ options }: SidebarPanelProps<SidebarFormOptions | null>) {
  const Form = FORMS[options?.form ?? '']
  // The key resets the form, so that answers don't move to another posting or group.
  return Form && options ? <Form key={JSON.stringify(options)} options={options} /> : <h2>No Form Found</h2>
}
