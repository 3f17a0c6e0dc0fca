// Normalizes texts for searching, because people type names without accents, punctuation or letters that their keyboard lacks.

const REPLACEMENTS: Record<string, string> = { ø: 'o', ł: 'l', đ: 'd', ð: 'd', ħ: 'h', ŧ: 't', ı: 'i', ß: 'ss', æ: 'ae', œ: 'oe', þ: 'th' }

/** Removes case and accents, and replaces special letters: "Søren" becomes "soren". */
export const foldText = (text: string | null | undefined) =>
  (text ?? '')
    .normalize('NFKD')
    .toLowerCase()
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[øłđðħŧıßæœþ]/g, (letter) => REPLACEMENTS[letter])
    .normalize('NFKC')

/** The normalized words of a text. An apostrophe doesn't separate words. */
export const wordsOf = (text: string | null | undefined): string[] =>
  foldText(text)
    .replace(/['’‘ʼ´`]/g, '')
    .match(/[\p{L}\p{N}\p{M}]+/gu) ?? []

const WITHOUT_SPACES = /(?:\p{sc=Han}|\p{sc=Hiragana}|\p{sc=Katakana}|\p{sc=Thai}|\p{sc=Lao}|\p{sc=Khmer}|\p{sc=Myanmar})\p{M}*/gu

/** In scripts without spaces between words, every character counts as a word, so that words within a text can be found. */
export const separateCharacters = (word: string) => word.replace(WITHOUT_SPACES, ' $& ').trim().replace(/ +/g, ' ')

/** Normalizes a text for substring search: "Jean-Luc O’Neill" becomes "jean luc oneill". */
export const toSearchText = (text: string | null | undefined) => wordsOf(text).map(separateCharacters).join(' ')

/** The key for sorting and searching names. A name of symbols only is kept as it is. */
export const nameKey = (name: string | null | undefined) => toSearchText(name) || name?.trim() || undefined
