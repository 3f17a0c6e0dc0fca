import type { UserRecord } from '../records'

/** The person who asks, or nobody for a visitor. */
export type Viewer = UserRecord | undefined

/** How much of a record a viewer learns: all of it, its name and pictures, or only that it is there. */
export type Sight = 'whole' | 'head' | 'nothing'

export const isSuperAdmin = (viewer: Viewer) => viewer?.isUserSuperAdmin === true
