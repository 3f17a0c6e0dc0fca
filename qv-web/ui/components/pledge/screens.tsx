import { lazyScreen, preloadedScreen } from '../generic/lazyScreen'

export const PledgeItemsList = preloadedScreen(() => import('./PledgeItemsList'))
export const PledgeTasks = lazyScreen(() => import('./PledgeTasks'))
export const PledgeCardAdmin = lazyScreen(() => import('./PledgeCardAdmin'))
export const CreatePledgeForm = lazyScreen(() => import('./CreatePledgeForm'))
export const EditPledgeForm = lazyScreen(() => import('./EditPledgeForm'))

/** An input for `FormGenerator`: the tasks of a pledge. */
export const ActionItemsInput = lazyScreen(() => import('./ActionItemsInput'))
