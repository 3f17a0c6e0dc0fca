import './PledgeCard.css'
import { type CardWithTasks, getShownTasks } from './pledge'
import { TaskCard } from './TaskCard'

interface PledgeTasksProps {
  item: CardWithTasks
  isEditor: boolean
  /** Of those that a posting gives, the last report can be taken back where it was made. */
  isOfPosting?: boolean
  cardRefetch(): Promise<unknown>
}

/** The tasks of a card, each with the way to report it. */
export default function PledgeTasks({ item, isEditor, isOfPosting, cardRefetch }: PledgeTasksProps) {
  return (
    <ul className="pledge-tasks">
      {getShownTasks(item, isEditor).map((task) => (
        <TaskCard key={task.pledge._id} {...task} card={item} isOfPosting={isOfPosting} cardRefetch={cardRefetch} />
      ))}
    </ul>
  )
}
