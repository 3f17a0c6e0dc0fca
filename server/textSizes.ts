import { demand } from './refusal'

/** What nobody has decided about is a remark, or a list that somebody has put together by hand. */
const LONGEST_TEXT = 10_000
const LONGEST_LIST = 300
/** Lists within lists multiply, and each value is checked before anybody is asked about it. */
const MOST_VALUES = 20_000
const MOST_DEPTH = 50

const LONGEST_NAME = 500
const NAMES = /name$|title$|headline$|^(short_bio|label|labelText|email|phone|shortCode|city|state|country|zipcode|tags)$/i
/** A chapter may be a small book. */
const LONGEST_ARTICLE = 200_000
const ARTICLES = /^(body|text|seen)$/
/** Of what is only asked: a cursor, a code. What is searched for has a few words. */
const LONGEST_QUESTION = 2000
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

const longestText = (operation: string, member: string, isChange: boolean) => {
  if (NAMES.test(member) || (!isChange && SEARCHED.test(member))) return LONGEST_NAME
  if (!isChange) return LONGEST_QUESTION
  return ARTICLES.test(member) && !REMARKS.includes(operation) ? LONGEST_ARTICLE : LONGEST_TEXT
}

/** Whether a question brings no more than somebody can have put together. Looks no further than it has to. */
export function isBounded(variables: unknown): boolean {
  let level = [variables]
  let values = 0
  for (let depth = 0; level.length > 0; depth++) {
    const inner: unknown[] = []
    for (const each of level) {
      if (!(each instanceof Object)) continue
      const own = Object.values(each)
      values += own.length
      if (values > MOST_VALUES || depth > MOST_DEPTH) return false
      for (const value of own) if (value instanceof Object) inner.push(value)
    }
    level = inner
  }
  return true
}

/** Refuses what nobody writes by hand: everybody who reads a list would have to load it. */
export function demandSizes(args: unknown, operation: string, isChange = true) {
  const walk = (given: unknown, member: string) => {
    if (typeof given === 'string') {
      const longest = longestText(operation, member, isChange)
      demand(given.length <= longest, `This text is too long. It may have ${longest.toLocaleString('en')} letters.`)
    } else if (Array.isArray(given)) {
      const longest = LISTS[member] ?? LONGEST_LIST
      demand(given.length <= longest, `These are too many at once. There may be ${longest.toLocaleString('en')}.`)
      for (const each of given) walk(each, member)
    } else if (given instanceof Object) for (const [name, value] of Object.entries(given)) walk(value, name)
  }
  walk(args, '')
}
