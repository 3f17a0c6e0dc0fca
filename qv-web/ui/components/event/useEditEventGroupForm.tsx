import { FULL_SCREEN } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { EditEventGroup, type EventGroupStep } from './screens'

const FORM = { hideButton: true, className: 'center-fixed-header-footer' }

/** Opens an event group's form at a given step. */
export function useEditEventGroupForm() {
  const { newModal } = useModal()
  return {
    openEditEventGroupForm: (initialStep: EventGroupStep, group: { _id: string }) =>
      newModal(<EditEventGroup group={group} initialStep={initialStep} />, FORM, FULL_SCREEN),
  }
}
