import type { CustomSignupField } from 'qv-core/graphql/generated/schemaTypes'
import { camelCase } from 'qv-core/utilities/text'

/** A question of a group, a library or the platform. "translatedOptions" are in the order of "options". */
export type Question = Pick<
  CustomSignupField,
  'id' | 'index' | 'type' | 'prompt' | 'options' | 'selectMultiple' | 'allowOther' | 'required' | 'link'
> & { translatedOptions?: string[] | null }

export type AnswerValue = string | string[]

/** Answers by question key. */
export type Answers = Record<string, { value?: AnswerValue } | undefined>

/** Stands for the id of a user whose account doesn't exist yet. */
export const INSERT_ID_PLACEHOLDER = '>>->INSERT ID HERE<-<<'

export const fieldKey = ({ id, prompt, index }: Question): string => id || `${camelCase(prompt ?? '')}${index ?? ''}`

export const answerTexts = (value: AnswerValue | undefined): string[] => [value ?? []].flat().filter(Boolean)

export const toggleChoice = (chosen: string[], value: string): string[] =>
  chosen.includes(value) ? chosen.filter((other) => other !== value) : [...chosen, value]
