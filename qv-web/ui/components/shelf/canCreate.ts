import type { CurrentUser } from 'qv-core/client/currentUser'
import { ANY_CARD_TYPE } from '../card/cardTypes'

export const canCreate = (user: CurrentUser | null | undefined, type: string) =>
  [type, ANY_CARD_TYPE].some((each) => user?.canCreate?.includes(each))
