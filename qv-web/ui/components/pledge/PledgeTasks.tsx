import './PledgeCard.css'
import { type CardWithTasks, getShownTasks } from './pledge'
import { TaskCard } from './TaskCard'

interface PledgeTasksProps {
  item: CardWithTasks
  isEditor: boolean
  /** The tasks belong to a posting. Their last report can be undone here. */
  isOfPosting?: boolean
  cardRefetch(): Promise<unknown>
}

/** The tasks of a card, each with a button to report it. */
export default function PledgeTasks({ item, isEditor, isOfPosting, cardRefetch }: PledgeTasksProps) {
  return (
    <ul className="pledge-tasks">
      {getShownTasks(item, isEditor).map((task) => (
        <TaskCard key={task.pledge._id} {...task} card={item} isOfPosting={isOfPosting} cardRefetch={cardRefetch} />
      ))}
    </ul>
  )
}
