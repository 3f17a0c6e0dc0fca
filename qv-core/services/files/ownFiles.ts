import { ApolloLink } from '@apollo/client'
import { serverUrl } from 'qv-core/client/serverAddress'
import { map } from 'rxjs'

// Without the file service, people's files lie on our server. Its records name them by their path alone, which is enough on a
// page that comes from there too. On any other page, the phone application's included, addresses are made whole as they come
// in, and are paths again before they go back.

const PATH = '/files/'
/** Not the end of another address. */
const IN_TEXT = /(^|[^\w.:/-])\/files\/(?=[\da-f]{24}\b)/g

export const isOwnFile = (url: string) => url.startsWith(PATH) || url.startsWith(serverUrl(PATH))

export const isOtherOrigin = () => !serverUrl('').startsWith(`${globalThis.location?.origin}/`)

const toAbsoluteUrls = (text: string) => text.replace(IN_TEXT, (_, before) => before + serverUrl(PATH))
const toRelativeUrls = (text: string) => text.replaceAll(serverUrl(PATH), PATH)

/** The address of a file that was just sent, as this page shows it. */
export const toFileUrl = (path: string) => (isOtherOrigin() ? toAbsoluteUrls(path) : path)

function changeTexts<Value>(value: Value, change: (text: string) => string): Value {
  if (typeof value === 'string') return change(value) as Value
  if (Array.isArray(value)) return value.map((each) => changeTexts(each, change)) as Value
  if (value?.constructor !== Object) return value
  return Object.fromEntries(Object.entries(value).map(([name, each]) => [name, changeTexts(each, change)])) as Value
}

export const ownFilesLink = ApolloLink.split(
  isOtherOrigin,
  new ApolloLink((operation, forward) => {
    operation.variables = changeTexts(operation.variables, toRelativeUrls)
    return forward(operation).pipe(map((answer) => changeTexts(answer, toAbsoluteUrls)))
  }),
)
