import { useTranslation } from 'react-i18next'
import { ImagesSelector } from '../../dsc/image/ImagesSelector'
import { TextField } from '../../dsc/input/TextField'
import { ToggleButton } from '../../dsc/input/ToggleButton'
import { EditScreenSelectOne } from '../../dsc/select/EditScreenSelectOne'
import { EditScreenTagSelect } from '../../dsc/select/EditScreenTagSelect'
import { getAllowedChoices } from '../card/cardRights'
import type { CardEditState } from '../card/edit/cardEditState'
import type { Text } from './EditFields'
import { useItemTitle } from './EditScreenItem'
import { type CardValues, useCardValues } from './useCardValues'

// Each input changes one member of the card that is edited.

type MemberOf<Value> = {
  [Name in keyof CardEditState]-?: NonNullable<CardEditState[Name]> extends Value ? Name : never
}[keyof CardEditState]

export interface Choice {
  value: string
  text: Text
}

interface TextInputProps {
  member: MemberOf<string>
  placeholder: Text
  maxLength?: number
}

function useTextMember({ member, placeholder, maxLength }: TextInputProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  const change = (text: string) => handleUpdateState({ [member]: text })
  return { name: member, placeholder: placeholder(t), maxLength, value: state[member] ?? '', onChange: change }
}

export const TextInput = (props: TextInputProps) => <TextField {...useTextMember(props)} rows={1} />

/** For a text that is a title, and has no second line. */
export const LineInput = (props: TextInputProps) => <TextField {...useTextMember(props)} autoComplete="off" />

interface SwitchInputProps {
  member: MemberOf<boolean>
  /** Says "yes" and "no" in place of "on" and "off". */
  isQuestion?: boolean
  /** What an empty value counts as. */
  isUsual?: boolean
}

export function SwitchInput({ member, isQuestion, isUsual = false }: SwitchInputProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState } = useCardValues()
  return (
    <ToggleButton
      name={member}
      aria-label={useItemTitle()}
      toggleValue={state[member] ?? isUsual}
      onOption={isQuestion ? t('common:global.yes_caps', 'YES') : t('common:global.on_caps', 'ON')}
      offOption={isQuestion ? t('common:global.no_caps', 'NO') : t('common:global.off_caps', 'OFF')}
      handleToggle={(_event, value) => handleUpdateState({ [member]: value })}
    />
  )
}

interface ChoiceInputProps {
  member: keyof CardEditState
  choices: readonly Choice[]
  /** A choice takes the place of the one before. */
  isSingle?: boolean
  keepSelectedInOptions?: boolean
  placeholder?: Text
  /** Holds while nobody has chosen. */
  usual?(values: CardValues): readonly string[]
}

/** Some of the choices that the viewer's right leaves. */
export function ChoiceInput({ member, choices, isSingle, keepSelectedInOptions, placeholder, usual }: ChoiceInputProps) {
  const { t } = useTranslation()
  const values = useCardValues()
  const label = useItemTitle()
  const right = values.getFeatureConstraintsForField(member)
  if (!right) return null
  const chosen = (values.state[member] as readonly string[] | null | undefined) ?? usual?.(values) ?? []
  const choose = (list: string[]) => values.handleUpdateState({ [member]: list })
  return (
    <EditScreenTagSelect
      target={member}
      label={label}
      options={getAllowedChoices(choices, right).map(({ value, text }) => ({ value, text: text(t) }))}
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
  member: MemberOf<string>
  /** The list whose chosen values can be the default. */
  list?: keyof CardEditState
  choices: readonly Choice[]
  title: Text
  hideTitle?: boolean
  /** Holds while nobody has chosen. */
  usual?: string | null
}

export function OneOfInput({ member, list, choices, title, hideTitle, usual }: OneOfInputProps) {
  const { t } = useTranslation()
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  const right = getFeatureConstraintsForField(member)
  if (!right) return null
  const offered = getAllowedChoices(list ? getAllowedChoices(choices, getFeatureConstraintsForField(list)) : choices, right)
  // What is stored can be seen and taken back, also where the list has lost it.
  const chosen = list && [...((state[list] as string[] | null | undefined) ?? []), state[member]]
  return (
    <EditScreenSelectOne
      target={member}
      title={title(t)}
      hideTitle={hideTitle}
      options={offered.filter(({ value }) => !chosen || chosen.includes(value)).map(({ value, text }) => ({ value, text: text(t) }))}
      selected={state[member] ?? usual}
      handleChange={({ target }) => handleUpdateState({ [member]: target.value || null })}
    />
  )
}

/** The cover and the small picture, as far as the viewer may change them. */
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
