import { useModal } from '../../../dsc/overlay/useModal'
import { SIDEBAR_FORM } from '../../../dsc/sidebar/sidebarTypes'
import { useReopenedForm } from '../../editing/storedFormDraft'
import { useDrawer } from '../../sidebar/useDrawer'
import { NewGroupTemplateForm } from '../screens'

/** Reopens the unfinished form of a new top-level group, on any page. The form of a subgroup is reopened on its parent's page. */
export function useReopenedGroupForm() {
  const { newModal } = useModal()
  const { openDrawer } = useDrawer()
  useReopenedForm('root', {
    subgroup: () => newModal(<NewGroupTemplateForm createSubgroup={false} />),
    group: () => openDrawer(SIDEBAR_FORM, { form: 'creategroup' }, 'full'),
  })
}
