import { ApolloLink } from '@apollo/client'
import { serverUrl } from 'qv-core/client/serverUrl'
import { map } from 'rxjs'

// Without the file service, uploads are stored on our own server, and records refer to them by path. On a page from another origin, such as
// the phone app's, `ownFilesLink` makes the paths in results absolute and turns them back into paths in variables.

const PATH = '/files/'
/** Matches a path only if it isn't part of a longer URL. */
const IN_TEXT = /(^|[^\w.:/-])\/files\/(?=[\da-f]{24}\b)/g

export const isOwnFile = (url: string) => url.startsWith(PATH) || url.startsWith(serverUrl(PATH))

export const isOtherOrigin = () => !serverUrl('').startsWith(`${globalThis.location?.origin}/`)

const toAbsoluteUrls = (text: string) => text.replace(IN_TEXT, (_, before) => before + serverUrl(PATH))
const toRelativeUrls = (text: string) => text.replaceAll(serverUrl(PATH), PATH)

/** The URL under which this page can show a file that was just uploaded. */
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
    return forward(operation).pipe(map((result) => changeTexts(result, toAbsoluteUrls)))
  }),
)
