import { cardResolvers } from './card'
import type { Resolvers } from './context'

/** Every domain's answers. */
export const resolvers: Resolvers[] = [cardResolvers]
