import { unsentText } from 'qv-core/utilities/unsentText'

/** What somebody has filled in of the form for one kind of card. */
interface BegunForm {
  type: string
  parts: Record<string, unknown>
}

export interface FormPlace {
  chapter?: { url?: string | null } | null
  groupId?: string
}

/** Keeps a form that somebody has begun to fill in at one place, so that it is still there when the page is loaded again. */
export function unsentForm(userId: string | undefined, { chapter, groupId }: FormPlace) {
  const unsent = unsentText(userId ?? '', `form ${chapter?.url ?? `of ${groupId}`}`)
  const read = (): BegunForm | undefined => JSON.parse(unsent.read() || 'null') ?? undefined
  return {
    read,
    keep(type: string, name: string, part: unknown) {
      const begun = read()
      unsent.keep(JSON.stringify({ type, parts: { ...(begun?.type === type && begun.parts), [name]: part } }))
    },
    forget: () => unsent.keep(''),
  }
}
