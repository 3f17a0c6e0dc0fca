import { demand } from './refusal'

const LONGEST_NAME = 500
const LONGEST_REMARK = 10_000
/** A chapter may be a small book. */
const LONGEST_TEXT = 200_000

const NAMES = /name$|title$|^(label|email|phone|shortCode|city|state|country|zipcode|tags)$/i
const REMARKS = ['addComment', 'addMessage', 'updateMessage']

/** Refuses what nobody writes by hand: everybody who reads a list would have to load it. */
export function demandSizes(given: unknown, mutation: string, member = '') {
  if (typeof given === 'string') {
    const longest = NAMES.test(member) ? LONGEST_NAME : REMARKS.includes(mutation) ? LONGEST_REMARK : LONGEST_TEXT
    demand(given.length <= longest, `This text is too long. It may have ${longest.toLocaleString('en')} letters.`)
  } else if (Array.isArray(given)) {
    for (const each of given) demandSizes(each, mutation, member)
  } else if (given instanceof Object) {
    for (const [name, value] of Object.entries(given)) demandSizes(value, mutation, name)
  }
}
