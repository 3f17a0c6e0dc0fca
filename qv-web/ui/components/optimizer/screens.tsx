import type { CardScreenProps } from '../card/screens'
import { notBuiltYet } from '../generic/NotBuiltYet'

export const OptimizeProfile = notBuiltYet<{ afterUpdate?: (() => void) | null }>('Your profile')
export const OptimizeCard = notBuiltYet<CardScreenProps>('Optimize')
