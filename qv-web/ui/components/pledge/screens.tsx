import type { CardBodyProps } from '../card/cardKinds'
import type { CardScreenProps } from '../card/screens'
import type { FormInputProps } from '../form/formSchema'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const PledgeItemsList = lazyScreen<Pick<CardBodyProps, 'card'>>(() => import('./PledgeItemsList'))
export const EditPledgeForm = notBuiltYet<CardScreenProps>('Edit')

/** An input of forms. */
export const ActionItemsInput = notBuiltYet<FormInputProps>('Tasks')
