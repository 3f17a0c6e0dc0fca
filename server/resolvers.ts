import { accountResolvers } from './account'
import { analyticsResolvers } from './analytics'
import { cardResolvers } from './card'
import { commerceResolvers } from './commerce'
import type { Resolvers } from './context'
import { conversationResolvers } from './conversation'
import { customFieldResolvers } from './customField'
import { groupResolvers } from './group'
import { notificationResolvers } from './notification'
import { peopleResolvers } from './people'
import { questResolvers } from './quest'
import { recommendationResolvers } from './recommendation'
import { searchResolvers } from './search'
import { sessionResolvers } from './timeAndPlace'

/** Every domain's answers. */
export const resolvers: Resolvers[] = [
  ...accountResolvers,
  ...peopleResolvers,
  groupResolvers,
  ...cardResolvers,
  customFieldResolvers,
  sessionResolvers,
  ...conversationResolvers,
  notificationResolvers,
  searchResolvers,
  recommendationResolvers,
  ...commerceResolvers,
  ...questResolvers,
  analyticsResolvers,
]
