import { randomId } from './randomId'

/** Accented letters and punctuation, by the character that replaces them in a URL. */
const ACCENTED: Record<string, string> = {
  a: 'àáäâãåăæ',
  c: 'ç',
  e: 'èéëê',
  g: 'ǵ',
  h: 'ḧ',
  i: 'ìíïî',
  m: 'ḿ',
  n: 'ńǹñ',
  o: 'òóöôœ',
  p: 'ṕ',
  r: 'ŕ',
  s: 'ßśș',
  t: 'ț',
  u: 'ùúüûǘ',
  w: 'ẃ',
  x: 'ẍ',
  y: 'ÿ',
  z: 'ź',
  '-': '·/_,:;',
}
const PLAIN_LETTERS = new Map(
  Object.entries(ACCENTED).flatMap(([letter, accented]) => Array.from(accented, (character) => [character, letter] as const)),
)

/** A username has at most 75 characters, ten of which are the random id. */
const MAX_SLUG = 65

/** The URL form of a name: "Crème Brûlée" becomes "creme-brulee". */
export const toSlug = (value: unknown): string =>
  Array.from(String(value).toLowerCase().replace(/\s+/g, '-'), (character) => PLAIN_LETTERS.get(character) ?? character)
    .join('')
    .replaceAll('&', '-and-')
    .replace(/[^\w-]+/g, '')
    .replace(/-+/g, '-')
    .replace(/^-|-$/g, '')

/** `toSlug` with a random id appended. */
export const slugify = (value: unknown): string => toSlug(value).slice(0, MAX_SLUG).replace(/-$/, '') + randomId()

/** "first_name" and "firstName" as "First Name". */
export const titleCase = (text: string | null | undefined): string =>
  (text ?? '')
    .replaceAll('_', ' ')
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .replace(/\w\S*/g, (word) => word[0].toUpperCase() + word.slice(1).toLowerCase())

/** "Hello world" as "helloWorld". */
export const camelCase = (text: string): string =>
  text.replace(/[A-Z]|\b\w/g, (letter, index) => (index === 0 ? letter.toLowerCase() : letter.toUpperCase())).replace(/\s+/g, '')

export const stripSpecialChars = (text: string): string => text.replace(/[^\w\s]/g, '')

export const capitalize = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1)

export const capitalizeWords = (text: string | null | undefined): string => (text ?? '').split(' ').map(capitalize).join(' ')

export const truncate = (text: string | null | undefined, length: number): string =>
  text && text.length > length ? `${text.slice(0, length)}...` : (text ?? '')

/** Labels for a select's options, made from their values. */
export const toDisplayValues = (values: readonly string[]): Record<string, string> =>
  Object.fromEntries(values.map((value) => [value, capitalize(value)]))

export const translateDisplayValues = (texts: Record<string, string>, t: (key: string, english: string) => string) =>
  Object.fromEntries(Object.entries(texts).map(([key, english]) => [key, t(`common:${key}`, english)]))
