import { EditScreenItem, EditScreenSheet } from '../../editing/EditScreenItem'
import { GroupOptimizers } from '../../optimizer/screens'
import type { GroupTabProps } from '../screens'
import { useTabSave } from './useGroupForm'

function UnsavedInTab({ save }: { save(): Promise<unknown> }) {
  useTabSave(save)
  return null
}

/** The surveys that a group answers about itself. */
export const OptimizeTab = ({ group }: GroupTabProps) => (
  <EditScreenSheet>
    <EditScreenItem>
      <GroupOptimizers group={group} renderUnsaved={(save) => <UnsavedInTab save={save} />} />
    </EditScreenItem>
  </EditScreenSheet>
)
