// The characters that players can choose, their look, and which of them must be unlocked.

const FREE_AVATARS = ['speedy', 'bat', 'wonder'] as const

/** In the order in which the form shows them. */
export const AVATAR_IDS: readonly string[] = [...FREE_AVATARS, ...Array.from({ length: 24 }, (_, index) => `avatar${index + 1}`)]

export const SKIN_TONES = ['#5E2702', '#C36A3B', '#D69569', '#F8BC93', '#4C9176', '#9E5CA0', '#009CDB', '#FFFFFF'] as const
const FREE_TONE_COUNT = 5
const DEFAULT_TONE = '#C36A3B'

const CHEEK_COLORS: Record<string, string> = {
  '#5E2702': '#441B00',
  '#C36A3B': '#A85D32',
  '#D69569': '#C17D5B',
  '#F8BC93': '#Fd8459',
  '#9E5CA0': '#8C2F91',
  '#009CDB': '#404B74',
  '#4C9176': '#3F7963',
  '#FFFFFF': '#F9D1E4',
}

export interface HeroLook {
  avatar: string
  skinTone: string
}

/** The look of a hero for whom none was chosen yet. */
export const NEW_HERO_LOOK: HeroLook = { avatar: 'speedy', skinTone: '#F8BC93' }

export const getCheekColor = (skinTone = ''): string | undefined => CHEEK_COLORS[skinTone]

export const isLockedSkinTone = (skinTone: string) => (SKIN_TONES as readonly string[]).indexOf(skinTone) >= FREE_TONE_COUNT

export const isLockedAvatar = (avatar: string) => AVATAR_IDS.indexOf(avatar) >= FREE_AVATARS.length

export const randomAvatar = () => FREE_AVATARS[Math.floor(Math.random() * FREE_AVATARS.length)]

interface StoredLook {
  avatar?: string | null
  skinTone?: string | null
}

/** The stored look, or the default if any part of it is invalid. */
export function parseAvatar(stored: StoredLook | null | undefined, randomize = false): HeroLook {
  const { avatar = 'speedy', skinTone = DEFAULT_TONE } = stored ?? { avatar: null }
  if (avatar && skinTone && AVATAR_IDS.includes(avatar) && CHEEK_COLORS[skinTone]) return { avatar, skinTone }
  return { avatar: randomize ? randomAvatar() : 'speedy', skinTone: DEFAULT_TONE }
}

interface Player {
  profile?: {
    full_name?: string | null
    simple?: { name?: string | null; age?: number | null } | null
    avatar?: StoredLook | null
  } | null
}

export const heroName = (player: Player | null | undefined) => player?.profile?.simple?.name || player?.profile?.full_name || ''

/** A hero's look in lists of the family. */
export const heroLook = (player: Player): HeroLook => (player.profile?.avatar ? parseAvatar(player.profile.avatar) : NEW_HERO_LOOK)

interface Child {
  guardianAccount?: { profile?: { email?: string | null } | null } | null
}

/** The email address with which the guardian logs in on a child's device. Empty for a child who signed up with a class code. */
export const guardianEmail = (child: Child | null | undefined) => child?.guardianAccount?.profile?.email ?? ''
