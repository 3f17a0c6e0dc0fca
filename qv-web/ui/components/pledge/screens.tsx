import type { CardBodyProps } from '../card/cardKinds'
import type { CardScreenProps } from '../card/screens'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const PledgeItemsList = notBuiltYet<CardBodyProps>('Pledge')
export const EditPledgeForm = notBuiltYet<CardScreenProps>('Edit')
