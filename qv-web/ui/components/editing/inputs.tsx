import { useTranslation } from 'react-i18next'
import { ImagesSelector } from '../../dsc/image/ImagesSelector'
import { TextField } from '../../dsc/input/TextField'
import { ToggleButton } from '../../dsc/input/ToggleButton'
import { EditScreenSelectOne } from '../../dsc/select/EditScreenSelectOne'
import { EditScreenTagSelect } from '../../dsc/select/EditScreenTagSelect'
import { getAllowedChoices } from '../card/cardPermissions'
import type { CardEditState } from '../card/edit/cardEditState'
import type { Text } from './EditFields'
import { useItemTitle } from './EditScreenItem'
import { type CardValues, useCardValues } from './useCardValues'

// Each input edits one field of the card.

type FieldOf<Value> = {
  [Name in keyof CardEditState]-?: NonNullable<CardEditState[Name]> extends Value ? Name : never
}[keyof CardEditState]

export interface Choice {
  value: string
  text: Text
}

interface TextInputProps {
  field: FieldOf<string>
  placeholder: Text
  maxLength?: number
}

function useTextFieldProps({ field, placeholder, maxLength }: TextInputProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  const change = (text: string) => handleUpdateState({ [field]: text })
  return { name: field, placeholder: placeholder(t), maxLength, value: state[field] ?? '', onChange: change }
}

/** A field that grows with its text. */
export const TextInput = (props: TextInputProps) => <TextField {...useTextFieldProps(props)} rows={1} />

/** A single-line field. */
export const LineInput = (props: TextInputProps) => <TextField {...useTextFieldProps(props)} autoComplete="off" />

interface SwitchInputProps {
  field: FieldOf<boolean>
  /** Shows "yes" and "no" instead of "on" and "off". */
  isQuestion?: boolean
  /** The value shown while the field is empty. */
  defaultValue?: boolean
}

export function SwitchInput({ field, isQuestion, defaultValue = false }: SwitchInputProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  return (
    <ToggleButton
      name={field}
      aria-label={useItemTitle()}
      toggleValue={state[field] ?? defaultValue}
      onOption={isQuestion ? t('common:global.yes_caps', 'YES') : t('common:global.on_caps', 'ON')}
      offOption={isQuestion ? t('common:global.no_caps', 'NO') : t('common:global.off_caps', 'OFF')}
      handleToggle={(_event, value) => handleUpdateState({ [field]: value })}
    />
  )
}

interface ChoiceInputProps {
  field: keyof CardEditState
  choices: readonly Choice[]
  /** A new choice replaces the previous one. */
  isSingle?: boolean
  keepSelectedInOptions?: boolean
  placeholder?: Text
  /** The selection while the field is empty. */
  getDefault?(values: CardValues): readonly string[]
}

/** A multiple choice, limited to the values that the viewer may set. */
export function ChoiceInput({ field, choices, isSingle, keepSelectedInOptions, placeholder, getDefault }: ChoiceInputProps) {
  const { t } = useTranslation()
  const values = useCardValues()
  const label = useItemTitle()
  const constraint = values.getFeatureConstraintsForField(field)
  if (!constraint) return null
  const chosen = (values.state[field] as readonly string[] | null | undefined) ?? getDefault?.(values) ?? []
  const choose = (list: string[]) => values.handleUpdateState({ [field]: list })
  return (
    <EditScreenTagSelect
      target={field}
      label={label}
      options={getAllowedChoices(choices, constraint).map(({ value, text }) => ({ value, text: text(t) }))}
      selected={chosen.filter((value) => choices.some((choice) => choice.value === value))}
      placeholder={placeholder?.(t)}
      allowMultiple={!isSingle}
      keepSelectedInOptions={keepSelectedInOptions}
      handleAddToList={(_, value) => choose([...new Set([...chosen, value])])}
      handleSetList={(_, value) => choose([value])}
      handleRemoveFromList={(_, value) => choose(chosen.filter((each) => each !== value))}
    />
  )
}

interface OneOfInputProps {
  field: FieldOf<string>
  /** A field with several selected values. If given, only these values are offered, for example as the default sort order. */
  list?: keyof CardEditState
  choices: readonly Choice[]
  title: Text
  hideTitle?: boolean
  /** The selection while the field is empty. */
  defaultValue?: string | null
}

export function OneOfInput({ field, list, choices, title, hideTitle, defaultValue }: OneOfInputProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  const constraint = getFeatureConstraintsForField(field)
  if (!constraint) return null
  const offered = getAllowedChoices(list ? getAllowedChoices(choices, getFeatureConstraintsForField(list)) : choices, constraint)
  // A stored value is shown even if it is no longer in the list, so that it can be removed.
  const chosen = list && [...((state[list] as string[] | null | undefined) ?? []), state[field]]
  return (
    <EditScreenSelectOne
      target={field}
      title={title(t)}
      hideTitle={hideTitle}
      options={offered.filter(({ value }) => !chosen || chosen.includes(value)).map(({ value, text }) => ({ value, text: text(t) }))}
      selected={state[field] ?? defaultValue}
      handleChange={({ target }) => handleUpdateState({ [field]: target.value || null })}
    />
  )
}

/** Cover and thumbnail, each only if the viewer may change it. */
export function PicturesInput() {
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  return (
    <ImagesSelector
      title={state.title}
      coverImage={state.mediaThumb}
      thumbImage={state.mediaIcon}
      coverTarget={getFeatureConstraintsForField('mediaThumb') ? 'mediaThumb' : false}
      thumbTarget={getFeatureConstraintsForField('mediaIcon') ? 'mediaIcon' : false}
      handleUpdateState={handleUpdateState}
    />
  )
}
