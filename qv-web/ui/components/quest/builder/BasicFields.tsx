import { useTranslation } from 'react-i18next'
import { ImagesSelector } from '../../../dsc/image/ImagesSelector'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import type { CardEditState } from '../../card/edit/cardEditState'
import { useCardValues } from '../../editing/useCardValues'

interface TextFieldProps {
  field: 'title' | 'body' | 'description' | 'link'
  label: string
  multiline?: boolean
  helperText?: string
}

/** Edits a text of the card. */
export function TextField({ field: member, ...field }: TextFieldProps) {
  const { state, handleUpdateState } = useCardValues()
  return <FilledTextField {...field} value={state[member] ?? ''} onChange={(text) => handleUpdateState({ [member]: text })} />
}

export function TitleField() {
  const { t } = useTranslation()
  return <TextField field="title" label={t('common:title', 'Title')} />
}

export function DescriptionField() {
  const { t } = useTranslation()
  return <TextField field="description" label={t('common:description', 'Description')} multiline />
}

export function PicturesField() {
  const { state, handleUpdateState } = useCardValues()
  return (
    <ImagesSelector
      title={state.title}
      coverImage={state.mediaThumb}
      thumbImage={state.mediaIcon}
      coverTarget="mediaThumb"
      thumbTarget="mediaIcon"
      handleUpdateState={(change: Partial<CardEditState>) => handleUpdateState(change)}
    />
  )
}
