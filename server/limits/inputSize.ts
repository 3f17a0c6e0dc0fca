import { ensure } from '../errors'

/** The default limits: characters of a text, enough for a long comment, and entries of a list that a person puts together by hand. */
const MAX_TEXT = 10_000
const MAX_LIST = 300
/** All values in one request, including those in nested lists. Each of them is checked before the resolver runs. */
const MAX_VALUES = 20_000
const MAX_DEPTH = 50

const MAX_NAME = 500
const NAME_FIELDS = /name$|title$|headline$|^(short_bio|label|labelText|email|phone|shortCode|city|state|country|zipcode|tags)$/i
/** A chapter can be as long as a small book. */
const MAX_ARTICLE = 200_000
const ARTICLE_FIELDS = /^(body|text|seen)$/
/** For the arguments of queries, such as cursors and codes. Search texts are limited to MAX_NAME. */
const MAX_QUERY_VALUE = 2000
const SEARCH_FIELDS = /^text$|query$/i
const COMMENT_MUTATIONS = ['addComment', 'addMessage', 'updateMessage']

/** Limits of lists that a program fills, or that name many people. */
const LIST_LIMITS: Record<string, number> = {
  emailAndNames: 3000,
  // Each alias is looked up whenever the card is listed.
  aliases: 100,
  participants: 1000,
  // The client reports all cards and URLs that it has shown.
  cardIds: 1000,
  read: 1000,
  viewed: 1000,
  threadIds: 1000,
  urls: 1000,
}

const maxTextLength = (operation: string, field: string, isMutation: boolean) => {
  if (NAME_FIELDS.test(field) || (!isMutation && SEARCH_FIELDS.test(field))) return MAX_NAME
  if (!isMutation) return MAX_QUERY_VALUE
  return ARTICLE_FIELDS.test(field) && !COMMENT_MUTATIONS.includes(operation) ? MAX_ARTICLE : MAX_TEXT
}

/** Whether the variables are few and flat enough to be checked one by one. */
export function hasReasonableSize(variables: unknown): boolean {
  let level = [variables]
  let count = 0
  for (let depth = 0; level.length > 0; depth++) {
    const nextLevel: unknown[] = []
    for (const each of level) {
      if (!(each instanceof Object)) continue
      const values = Object.values(each)
      count += values.length
      if (count > MAX_VALUES || depth > MAX_DEPTH) return false
      for (const value of values) if (value instanceof Object) nextLevel.push(value)
    }
    level = nextLevel
  }
  return true
}

/** Throws if a text or list is longer than a person would write by hand: every reader would have to load it. */
export function ensureInputSize(args: unknown, operation: string, isMutation = true) {
  const check = (value: unknown, field: string) => {
    if (typeof value === 'string') {
      const limit = maxTextLength(operation, field, isMutation)
      ensure(value.length <= limit, `This text is too long. The limit is ${limit.toLocaleString('en')} characters.`)
    } else if (Array.isArray(value)) {
      const limit = LIST_LIMITS[field] ?? MAX_LIST
      ensure(value.length <= limit, `These are too many at once. The limit is ${limit.toLocaleString('en')}.`)
      for (const each of value) check(each, field)
    } else if (value instanceof Object) for (const [name, inner] of Object.entries(value)) check(inner, name)
  }
  check(args, '')
}
