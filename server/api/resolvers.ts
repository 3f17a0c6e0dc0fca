import { accountResolvers } from '../account'
import { analyticsResolvers } from '../analytics'
import { cardResolvers } from '../card'
import { commerceResolvers } from '../commerce'
import { conversationResolvers } from '../conversation'
import { sessionResolvers } from '../event/sessions'
import { groupResolvers } from '../group'
import { notificationResolvers } from '../notification'
import { peopleResolvers } from '../people'
import { customFieldResolvers } from '../people/customFields'
import { questResolvers } from '../quest'
import { recommendationResolvers } from '../recommendation'
import { searchResolvers } from '../search'
import type { Resolvers } from './context'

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
