import type { UserRecord } from '../store/records'

/** The logged-in user, or undefined for a visitor. */
export type Viewer = UserRecord | undefined

/** How much of a record a viewer gets: everything, its name and pictures, or nothing. */
export type Access = 'full' | 'preview' | 'none'

export const isSuperAdmin = (viewer: Viewer) => viewer?.isUserSuperAdmin === true
