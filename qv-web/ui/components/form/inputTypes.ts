import type { ComponentType } from 'react'
import { GroupShoppingProductsInput } from '../commerce/screens'
import { lazyScreen } from '../generic/lazyScreen'
import { GroupTemplateSectionsInput } from '../group/screens'
import { AnswerCustomSurveyInput } from '../optimizer/screens'
import { ActionItemsInput } from '../pledge/screens'
import { ensureParameter } from './ensureParameter'
import type { FormInputProps } from './formSchema'

type InputType = ComponentType<FormInputProps<never>>

/** All input types. An input's code is loaded when a question of its type is first shown. */
export const inputTypes: Record<string, InputType> = {
  textInput: lazyScreen(() => import('./inputs/TextInput')),
  emailInput: lazyScreen(() => import('./inputs/EmailInput')),
  passwordInput: lazyScreen(() => import('./inputs/PasswordInput')),
  textareaInput: lazyScreen(() => import('./inputs/TextareaInput')),
  hiddenInput: lazyScreen(() => import('./inputs/HiddenInput')),
  fileInput: lazyScreen(() => import('./inputs/FileInput')),
  selectInput: lazyScreen(() => import('./inputs/SelectInput')),
  radioOptionsInput: lazyScreen(() => import('./inputs/RadioOptionsInput')),
  checkboxInput: lazyScreen(() => import('./inputs/CheckboxInput')),
  checkboxOptionsInput: lazyScreen(() => import('./inputs/CheckboxOptionsInput')),

  countryPicker: lazyScreen(() => import('./inputs/CountryPicker')),
  toggleButton: lazyScreen(() => import('./inputs/ToggleInput')),
  photoInput: lazyScreen(() => import('./inputs/PhotoInput')),
  thumbAndCover: lazyScreen(() => import('./inputs/ThumbAndCover')),

  tagRadio: lazyScreen(() => import('./inputs/GroupLevelInput')),
  newGroupShortCode: lazyScreen(() => import('./inputs/GroupCodeInput')),
  groupParentPicker: lazyScreen(() => import('./inputs/GroupParentPicker')),
  groupTemplatePicker: lazyScreen(() => import('./inputs/GroupTemplatePicker')),
  groupTemplateCards: lazyScreen(() => import('./inputs/GroupTemplateCards')),
  groupTemplateChapters: GroupTemplateSectionsInput,
  groupShoppingProducts: GroupShoppingProductsInput,
  actionItemsInput: ActionItemsInput,
  answerCustomSurvey: AnswerCustomSurveyInput,
}

export function getInputType(type: string): InputType {
  if (!Object.hasOwn(inputTypes, type)) throw new Error(`Vornacle: Input Type "${type}" not defined as Vornacle Input Type`)
  return inputTypes[type]
}

export function addInputType(key: string, component: InputType) {
  ensureParameter(key, 'First', 'addInputType', 'string')
  // React wraps some components in an object, for example with `memo`.
  if (!['function', 'object'].includes(typeof component) || !component)
    throw new Error(`Vornacle: Second parameter of addInputType must be a component, which "${key}" is not`)
  inputTypes[key] = component
}

export function addInputTypes(components: Record<string, InputType>) {
  ensureParameter(components, 'First', 'addInputTypes', 'object')
  for (const [key, component] of Object.entries(components)) addInputType(key, component)
}
