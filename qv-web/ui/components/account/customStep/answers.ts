import type { CustomSignupField } from 'qv-core/graphql/generated/schemaTypes'
import { camelCase } from 'qv-core/utilities/text'

/** A question of a group, a library or the platform, with its options in the reader's language beside them. */
export type Question = Pick<
  CustomSignupField,
  'id' | 'index' | 'type' | 'prompt' | 'options' | 'selectMultiple' | 'allowOther' | 'required' | 'link'
> & { translatedOptions?: string[] | null }

export type AnswerValue = string | string[]

/** Answers by the keys of their questions. */
export type Answers = Record<string, { value?: AnswerValue } | undefined>

/** Written where an answer holds the id of somebody who has no account yet. */
export const INSERT_ID_PLACEHOLDER = '>>->INSERT ID HERE<-<<'

export const fieldKey = ({ id, prompt, index }: Question): string => id || `${camelCase(prompt ?? '')}${index ?? ''}`

export const answerTexts = (value: AnswerValue | undefined): string[] => [value ?? []].flat().filter(Boolean)

export const toggleChoice = (chosen: string[], value: string): string[] =>
  chosen.includes(value) ? chosen.filter((other) => other !== value) : [...chosen, value]

/** The chosen value that is none of the options: the person's own words. */
export const customAnswer = (chosen: string[], options: readonly string[]) => chosen.find((value) => !options.includes(value))

/** Puts the person's own words among the chosen values, in place of the earlier ones. */
export function setCustomAnswer(chosen: string[], options: readonly string[], text: string): string[] {
  const before = customAnswer(chosen, options)
  const next = before === undefined ? [...chosen, text] : chosen.map((value) => (value === before ? text : value))
  return [...new Set(next.filter(Boolean))]
}
