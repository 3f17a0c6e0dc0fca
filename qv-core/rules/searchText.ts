// What people type and what they look for differ in accents, signs and letters that their keyboard doesn't have.

const SPELLED: Record<string, string> = { ø: 'o', ł: 'l', đ: 'd', ð: 'd', ħ: 'h', ŧ: 't', ı: 'i', ß: 'ss', æ: 'ae', œ: 'oe', þ: 'th' }

/** Without case, accents, and the letters of few languages: "Søren" is "soren". */
export const foldText = (text: string | null | undefined) =>
  (text ?? '')
    .normalize('NFKD')
    .toLowerCase()
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[øłđðħŧıßæœþ]/g, (letter) => SPELLED[letter])
    .normalize('NFKC')

/** The words of a text as they are compared. An apostrophe separates nothing. */
export const wordsOf = (text: string | null | undefined): string[] =>
  foldText(text)
    .replace(/['’‘ʼ´`]/g, '')
    .match(/[\p{L}\p{N}\p{M}]+/gu) ?? []

const WITHOUT_SPACES = /(?:\p{sc=Han}|\p{sc=Hiragana}|\p{sc=Katakana}|\p{sc=Thai}|\p{sc=Lao}|\p{sc=Khmer}|\p{sc=Myanmar})\p{M}*/gu

/** Where a language puts no spaces between its words, each sign stands for itself, so that a word is found inside. */
export const spaced = (word: string) => word.replace(WITHOUT_SPACES, ' $& ').trim().replace(/ +/g, ' ')

/** A text in the form in which one looks for a part of it: "Jean-Luc O’Neill" is "jean luc oneill". */
export const toSearchText = (text: string | null | undefined) => wordsOf(text).map(spaced).join(' ')

/** A name as it is sorted and searched. One that has only signs is still a name. */
export const nameKey = (name: string | null | undefined) => toSearchText(name) || name?.trim() || undefined
