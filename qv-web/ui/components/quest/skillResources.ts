import type { SkillResource } from 'qv-core/graphql/generated/schemaTypes'

interface ResourceLook {
  picture: string
  color: string
  adjective: string
}

/** The rewards for completing levels of a course. */
export const SKILL_RESOURCES: Record<SkillResource, ResourceLook> = {
  Wood: { picture: '/images/quest/wood.svg', color: '#39B54A', adjective: 'physical' },
  Books: { picture: '/images/quest/books.svg', color: '#EB5757', adjective: 'cognitive' },
  Flowers: { picture: '/images/quest/flowers.svg', color: '#56CCF2', adjective: 'social' },
  Hearts: { picture: '/images/quest/heart.svg', color: '#FFCF00', adjective: 'emotional' },
  Crayons: { picture: '/images/quest/crayons.svg', color: '#9B51E0', adjective: 'creativity' },
}

/** How much of its resource the user gets for a level. */
export const LEVEL_REWARD = 3
