import type { ComponentProps, ComponentType } from 'react'
import { MultiCustomInput } from '../../../dsc/input/MultiCustomInput'
import { useModal } from '../../../dsc/overlay/useModal'
import { useListEntryEditor } from '../../editing/useEntryDraft'
import type { EntryProps } from './EntryEditor'

interface EntryListProps<Entry, Props extends object>
  extends Omit<ComponentProps<typeof MultiCustomInput<Entry, Props>>, 'Component' | 'openEditor' | 'componentProps' | 'modalOptions'> {
  /** Distinguishes the list from others in the same form. */
  name: string
  Editor: ComponentType<Props & EntryProps<Entry>>
  editorProps?: Props
}

/** A list whose entries are edited in a dialog. After a reload, the dialog is restored together with the form. */
export function EntryList<Entry, Props extends object>({ name, Editor, editorProps, ...list }: EntryListProps<Entry, Props>) {
  const { newModal } = useModal()
  const edit = useListEntryEditor<Entry>(name, (entry, index) => {
    const onChange = (changed: Entry) => list.onChange(list.state.toSpliced(index, 1, changed))
    newModal(<Editor {...(editorProps as Props)} {...{ entry, onChange }} />, { className: 'full-height no-bottom-padding' })
  })
  return <MultiCustomInput {...list} openEditor={edit} />
}
