import { use } from 'react'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import type { DashboardGroup } from '../group'
import { UpdateGroupEditor } from '../screens'

interface EventGroupCustomSignupProps {
  group: DashboardGroup
  handleCancel(): void
  refetch?(): void
}

/** The group editor with only its sign-up questions. */
export function EventGroupCustomSignup({ group, handleCancel, refetch }: EventGroupCustomSignupProps) {
  const { showToast } = use(ToastContext)
  return (
    <UpdateGroupEditor
      group={group}
      hiddenTabs={['General']}
      initialTab="Signup Forms"
      handleClose={handleCancel}
      handleSubmit={() => {
        refetch?.()
        showToast('Signup questions updated', null, 6000)
      }}
    />
  )
}
