import type { CardBodyProps } from '../card/cardKinds'
import type { CardScreenProps } from '../card/screens'
import type { FormInputProps } from '../form/formSchema'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const PledgeItemsList = notBuiltYet<CardBodyProps>('Pledge')
export const EditPledgeForm = notBuiltYet<CardScreenProps>('Edit')

/** An input of forms. */
export const ActionItemsInput = notBuiltYet<FormInputProps>('Tasks')
