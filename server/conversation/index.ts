import type { Resolvers } from '../api/context'
import { commentResolvers } from './comments'
import { messageResolvers } from './messages'
import { reportResolvers } from './reports'
import { threadResolvers } from './threads'

export const conversationResolvers: Resolvers[] = [threadResolvers, messageResolvers, commentResolvers, reportResolvers]
