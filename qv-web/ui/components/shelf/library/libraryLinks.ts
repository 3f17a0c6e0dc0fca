import type { DashboardContentItemInput, MenuItemInput } from 'qv-core/graphql/generated/schemaTypes'
import type { SearchSource } from '../../../dsc/select/describeSearchSource'

type Pin = DashboardContentItemInput

/** Who sees a pinned channel: the URL name of a role, or undefined for everybody. */
type Audience = string | undefined

const isFor = (audience: Audience) => (pin: Pin) => (pin.filter || '') === (audience ?? '')

export const pinsFor = (pins: readonly Pin[], audience: Audience) => pins.filter(isFor(audience))

function pinName({ title, body, description }: SearchSource) {
  const more = body || description?.slice(0, 30)
  return more ? `${title}: ${more}` : (title ?? '')
}

/** Each audience has one pinned channel on its home page, so a new one replaces the previous one. */
export const addDashboardChapter = (pins: readonly Pin[], chapter: SearchSource, audience: Audience): Pin[] => [
  ...pins.filter((pin) => !isFor(audience)(pin)),
  { name: pinName(chapter), url: chapter.url, id: chapter._id, type: 'chapter', filter: audience },
]

/** Unpinning a channel for everybody unpins it for all roles too. */
export const deleteDashboardChapter = (pins: readonly Pin[], url: string, audience: Audience) =>
  pins.filter((pin) => pin.url !== url || (audience && !isFor(audience)(pin)))

export function externalLink(typedUrl: string, name: string): MenuItemInput {
  const url = `//${typedUrl.trim().replace(/^https?:\/\//, '')}`
  return { name, url, id: `${name}-${url}` }
}
