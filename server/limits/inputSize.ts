import { ensure } from '../errors'

/** What nobody has decided about is a remark, or a list that somebody has put together by hand. */
const MAX_TEXT = 10_000
const MAX_LIST = 300
/** Lists within lists multiply, and each value is checked before anybody is asked about it. */
const MAX_VALUES = 20_000
const MAX_DEPTH = 50

const MAX_NAME = 500
const NAMES = /name$|title$|headline$|^(short_bio|label|labelText|email|phone|shortCode|city|state|country|zipcode|tags)$/i
/** A chapter may be a small book. */
const MAX_ARTICLE = 200_000
const ARTICLES = /^(body|text|seen)$/
/** Of what is only asked: a cursor, a code. What is searched for has a few words. */
const MAX_QUERY_VALUE = 2000
const SEARCHED = /^text$|query$/i
const REMARKS = ['addComment', 'addMessage', 'updateMessage']

/** What a machine puts together, or many people. */
const LISTS: Record<string, number> = {
  emailAndNames: 3000,
  // Each of them is looked up wherever the card is listed.
  aliases: 100,
  participants: 1000,
  // The client tells of all that it has shown.
  cardIds: 1000,
  read: 1000,
  viewed: 1000,
  threadIds: 1000,
  urls: 1000,
}

const maxTextLength = (operation: string, member: string, isMutation: boolean) => {
  if (NAMES.test(member) || (!isMutation && SEARCHED.test(member))) return MAX_NAME
  if (!isMutation) return MAX_QUERY_VALUE
  return ARTICLES.test(member) && !REMARKS.includes(operation) ? MAX_ARTICLE : MAX_TEXT
}

/** Whether a question brings no more than somebody can have put together. Looks no further than it has to. */
export function hasReasonableSize(variables: unknown): boolean {
  let level = [variables]
  let values = 0
  for (let depth = 0; level.length > 0; depth++) {
    const inner: unknown[] = []
    for (const each of level) {
      if (!(each instanceof Object)) continue
      const own = Object.values(each)
      values += own.length
      if (values > MAX_VALUES || depth > MAX_DEPTH) return false
      for (const value of own) if (value instanceof Object) inner.push(value)
    }
    level = inner
  }
  return true
}

/** Refuses what nobody writes by hand: everybody who reads a list would have to load it. */
export function ensureInputSize(args: unknown, operation: string, isMutation = true) {
  const walk = (given: unknown, member: string) => {
    if (typeof given === 'string') {
      const longest = maxTextLength(operation, member, isMutation)
      ensure(given.length <= longest, `This text is too long. The limit is ${longest.toLocaleString('en')} characters.`)
    } else if (Array.isArray(given)) {
      const longest = LISTS[member] ?? MAX_LIST
      ensure(given.length <= longest, `These are too many at once. The limit is ${longest.toLocaleString('en')}.`)
      for (const each of given) walk(each, member)
    } else if (given instanceof Object) for (const [name, value] of Object.entries(given)) walk(value, name)
  }
  walk(args, '')
}
