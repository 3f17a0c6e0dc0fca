import type { Emblem, Gear, Hair } from './heroParts'

/** What a character wears. Another colour of the character is used in place of a missing one. */
export interface HeroDesign {
  hair?: Hair
  gear?: Gear
  emblem: Emblem
  hasCape?: boolean
  hairColor?: string
  clothing: [string, string, string?]
}

const RED = '#EF293D'
const YELLOW = '#FFE300'
const BLUE = '#009CDB'
const NIGHT = '#404b7f'
const VIOLET = '#9E5CA0'
const GREEN = '#4C9176'
const ORANGE = '#F18E38'
const BROWN = '#AA5939'
const BLACK = '#000000'
const WHITE = '#FFFFFF'

export const AVATAR_COMPONENTS: Record<string, HeroDesign> = {
  speedy: { hair: 'spikes', gear: 'mask', emblem: 'bolt', hairColor: RED, clothing: [BLACK, RED, YELLOW] },
  bat: { gear: 'cowl', emblem: 'moon', hasCape: true, clothing: [NIGHT, VIOLET] },
  wonder: { hair: 'long', gear: 'tiara', emblem: 'star', hasCape: true, hairColor: BLACK, clothing: [RED, YELLOW, BLUE] },
  avatar1: { gear: 'helmet', emblem: 'bolt', clothing: [RED, YELLOW] },
  avatar2: { hair: 'ponytail', gear: 'mask', emblem: 'heart', hairColor: YELLOW, clothing: [RED, VIOLET] },
  avatar3: { gear: 'hood', emblem: 'moon', hasCape: true, clothing: [VIOLET, RED, NIGHT] },
  avatar4: { gear: 'cowl', emblem: 'star', hasCape: true, clothing: [RED, YELLOW, VIOLET] },
  avatar5: { hair: 'afro', gear: 'headband', emblem: 'leaf', hairColor: BLACK, clothing: [YELLOW, GREEN] },
  avatar6: { gear: 'helmet', emblem: 'drop', hasCape: true, clothing: [BLUE, RED] },
  avatar7: { hair: 'bob', gear: 'mask', emblem: 'star', hasCape: true, hairColor: BLACK, clothing: [RED, BLUE, YELLOW] },
  avatar8: { hair: 'short', gear: 'goggles', emblem: 'bolt', hairColor: BLACK, clothing: [NIGHT, RED] },
  avatar9: { hair: 'curls', gear: 'mask', emblem: 'sun', hasCape: true, hairColor: BROWN, clothing: [BLUE, RED, YELLOW] },
  avatar10: { hair: 'buns', emblem: 'sun', hasCape: true, hairColor: BLACK, clothing: [WHITE, ORANGE] },
  avatar11: { hair: 'mohawk', gear: 'headphones', emblem: 'bolt', hairColor: RED, clothing: [BLUE, YELLOW, RED] },
  avatar12: { hair: 'afro', gear: 'tiara', emblem: 'drop', hasCape: true, hairColor: BLACK, clothing: [RED, WHITE, BLUE] },
  avatar13: { hair: 'long', gear: 'flower', emblem: 'leaf', hairColor: YELLOW, clothing: [GREEN, ORANGE, ORANGE] },
  avatar14: { hair: 'short', gear: 'headphones', emblem: 'drop', hasCape: true, hairColor: ORANGE, clothing: [BLUE, NIGHT, WHITE] },
  avatar15: { hair: 'bob', gear: 'crown', emblem: 'heart', hasCape: true, hairColor: VIOLET, clothing: [RED, WHITE, YELLOW] },
  avatar16: { hair: 'spikes', gear: 'goggles', emblem: 'star', hairColor: BLUE, clothing: [VIOLET, WHITE, RED] },
  avatar17: { hair: 'ponytail', gear: 'goggles', emblem: 'moon', hairColor: RED, clothing: [WHITE, NIGHT, YELLOW] },
  avatar18: { hair: 'short', gear: 'crown', emblem: 'sun', hasCape: true, hairColor: BLACK, clothing: [RED, NIGHT, YELLOW] },
  avatar19: { hair: 'buns', gear: 'mask', emblem: 'bolt', hairColor: BLACK, clothing: [RED, YELLOW] },
  avatar20: { hair: 'long', gear: 'headband', emblem: 'sun', hairColor: BROWN, clothing: [YELLOW, VIOLET, BLACK] },
  avatar21: { hair: 'curls', gear: 'headband', emblem: 'heart', hasCape: true, hairColor: BLACK, clothing: [RED, WHITE, YELLOW] },
  avatar22: { hair: 'bob', gear: 'headphones', emblem: 'moon', hairColor: RED, clothing: [NIGHT, YELLOW] },
  avatar23: { hair: 'curls', gear: 'flower', emblem: 'star', hasCape: true, hairColor: RED, clothing: [RED, YELLOW, WHITE] },
  avatar24: { hair: 'spikes', gear: 'headband', emblem: 'leaf', hasCape: true, hairColor: YELLOW, clothing: [GREEN, ORANGE, WHITE] },
}
