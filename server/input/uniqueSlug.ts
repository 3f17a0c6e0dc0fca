import { randomBytes } from 'node:crypto'
import { foldText } from 'qv-core/rules/searchText'

/** A readable slug made from a name. It gets a random suffix if it is taken or too short. */
export function uniqueSlug(name: string | null | undefined, fallback: string, isFree: (slug: string) => boolean): string {
  const slug = foldText(name)
    .replace(/[^a-z\d]+/g, '-')
    .slice(0, 60)
    .replace(/^-|-$/g, '')
  return slug.length >= 3 && isFree(slug) ? slug : `${slug || fallback}-${randomBytes(4).toString('hex')}`
}
