import { parseUrl } from 'qv-core/utilities/parseUrl'
import { URL_REGEX } from 'qv-core/utilities/urlPattern'
import { CARD_LINK, CARD_VIDEO } from '../../card/cardTypes'
import { getEmbedUrl } from '../../card/embedUrl'
import { AttachKind } from './attachKinds'

/** Only texts that contain one of these endings are treated as links. Many other texts with a dot, such as "end.Then", aren't URLs. */
const LINK_TLD_PATTERNS = (
  '.com .de .org .net .us .edu .gov .biz .za .info .cc .co .ca .cn .fr .ch .au .in .jp .be .it .nl .uk .mx .no .ru .br .se .es .at ' +
  '.dk .eu .il .io .me .tv .mil .int .to .na .world .news'
).split(' ')

const hasKnownTld = (link: string) =>
  LINK_TLD_PATTERNS.some((ending) => link.includes(ending)) && !LINK_TLD_PATTERNS.some((ending) => link === `www${ending}`)

/** Removes the backslashes that Markdown needs before special characters. Those of a Windows path stay. */
export const unescapeMarkdown = (text: string) => text.replace(/\\([\W_]|$)/g, '$1')

/** All links in a Markdown text in order, without "https://". */
export const extractLinks = (text: string): string[] =>
  [...text.matchAll(URL_REGEX)]
    // The domain of an email address isn't a link.
    .filter(({ index }) => text[index - 1] !== '@')
    .map(([match]) => unescapeMarkdown(match.replace(/^https?:\/\//, '')))
    .filter(hasKnownTld)

/** Parses the input of a URL field, with any host: "publico.pt", "intranet/wiki". A single word isn't a URL. */
export function parseTypedUrl(typed: string): string | undefined {
  const text = typed.trim()
  const scheme = /^([a-z][a-z\d+.-]*):\/\//i.exec(text)?.[1].toLowerCase()
  const url = scheme ? text : `https://${text}`
  if (/\s/.test(text) || (scheme ? !/^https?$/.test(scheme) : !/[.:/]/.test(text))) return undefined
  const parsed = parseUrl(url)
  return parsed && !parsed.username ? url : undefined
}

/** The type of attachment for a link, depending on the allowed types of posts. */
export function classifyLink(link: string, types: readonly string[]) {
  if (types.includes(CARD_VIDEO) && getEmbedUrl(`https://${link.replace(/^https?:\/\//, '')}`)) return AttachKind.ATTACH_VIDEO
  return types.includes(CARD_LINK) ? AttachKind.ATTACH_TEXT : undefined
}
