import { statsChangeClass } from 'qv-core/utilities/numbers'
import { ChevronDownIcon, ChevronUpIcon, MinusIcon } from '../../../dsc/icons'
import './ChangeIcon.css'

/** Whether there is more than before, less, or as much. */
export function ChangeIcon({ change }: { change: number | null }) {
  const Sign = !change ? MinusIcon : change > 0 ? ChevronUpIcon : ChevronDownIcon
  return <Sign size={16} className={`change-icon ${statsChangeClass(change)}`} />
}
