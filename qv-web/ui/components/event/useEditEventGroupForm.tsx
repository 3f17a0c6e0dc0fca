import { FULL_SCREEN } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { EditEventGroup, type EventGroupStep } from './screens'

const FORM = { hideButton: true, className: 'center-fixed-header-footer' }

/** Opens the editor of an event group at the step that one wants to change. */
export function useEditEventGroupForm() {
  const { newModal } = useModal()
  return {
    openEditEventGroupForm: (initialStep: EventGroupStep, group: { _id: string }) =>
      newModal(<EditEventGroup group={group} initialStep={initialStep} />, FORM, FULL_SCREEN),
  }
}
