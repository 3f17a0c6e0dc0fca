import { statsChangeClass } from 'qv-core/utilities/numbers'
import { ChevronDownIcon, ChevronUpIcon, MinusIcon } from '../../../dsc/icons'
import './ChangeIcon.css'

/** Shows whether a number went up, went down or stayed the same. */
export function ChangeIcon({ change }: { change: number | null }) {
  const Icon = !change ? MinusIcon : change > 0 ? ChevronUpIcon : ChevronDownIcon
  return <Icon size={16} className={`change-icon ${statsChangeClass(change)}`} />
}
