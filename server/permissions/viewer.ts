import type { UserRecord } from '../store/records'

/** The person who asks, or nobody for a visitor. */
export type Viewer = UserRecord | undefined

/** How much of a record a viewer learns: all of it, its name and pictures, or only that it is there. */
export type Access = 'full' | 'preview' | 'none'

export const isSuperAdmin = (viewer: Viewer) => viewer?.isUserSuperAdmin === true
