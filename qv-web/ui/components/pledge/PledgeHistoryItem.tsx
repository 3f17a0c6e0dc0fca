import { useDeleteTaskActivityMutation } from 'qv-core/graphql/card/generated/mutations'
import type { GetTaskHistoryQuery } from 'qv-core/graphql/card/generated/queries'
import { formatDate } from 'qv-core/utilities/formatDate'
import type { ComponentType, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { CheckmarkIcon, DocumentIcon, type IconProps, ImageIcon, PencilIcon, PersonAddIcon } from '../../dsc/icons'
import { SmartLink } from '../../dsc/link/SmartLink'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { useAction } from '../generic/useAction'
import { CommunityListItem } from '../social/CommunityListItem'
import { EditRecruitForm } from './PledgeVerificationForm'
import type { ReportedTask } from './usePledgeReport'
import { usePledgeText } from './usePledgeText'

type Entry = NonNullable<NonNullable<GetTaskHistoryQuery['getTaskHistory']>['results']>[number]

interface ReportPart {
  icon: ComponentType<IconProps>
  title: string
  content?: ReactNode
}

/** What a report shows: its proof, or only that the task was done. */
function useReportParts({ supplement, verifier, ...entry }: Entry, wording: ReportedTask['card']['whitelabelVerbage']): ReportPart[] {
  const text = usePledgeText(wording)
  const { note, image, document, documentTitle } = supplement ?? {}
  const parts: (ReportPart | false | null | undefined | '')[] = [
    !supplement && !verifier && { icon: CheckmarkIcon, title: text('checked', 'Done') },
    note && { icon: PencilIcon, title: text('pledge_note.took_note', 'Note'), content: <p dir="auto">{note}</p> },
    image && { icon: ImageIcon, title: text('pledge_attachment.uploaded_img', 'Picture'), content: <img src={image} alt="" /> },
    document && {
      icon: DocumentIcon,
      title: text('pledge_attachment.uploaded_file', 'File'),
      content: (
        <p>
          {documentTitle} <SmartLink to={document}>{text('pledge_attachment.view_file', 'View file')}</SmartLink>
        </p>
      ),
    },
    verifier && {
      icon: PersonAddIcon,
      title: text('recruit_question.added_recruit', 'Registered somebody'),
      content: (
        <>
          <ul>
            <CommunityListItem source={{ ...entry, verifier }} whitelabelVerbage={wording} />
          </ul>
          <p dir="auto">{verifier.note}</p>
        </>
      ),
    },
  ]
  return parts.filter((part) => typeof part === 'object' && part !== null)
}

export function PledgeHistoryItem({ entry, task }: { entry: Entry; task: ReportedTask }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.contentCard.top_right_list' })
  const { newModal } = useModal(CENTERED)
  const [deleteActivity] = useDeleteTaskActivityMutation()
  const [remove] = useAction(async () => {
    await deleteActivity({
      variables: { taskId: entry._id },
      update: (cache) => void cache.evict({ id: cache.identify({ __typename: 'TaskCompletion', _id: entry._id }) }),
    })
    await task.cardRefetch()
  })
  const edit = {
    id: 'edit-task-item',
    iconKey: 'edit',
    title: t('edit', 'Edit'),
    onClick: () => newModal(<EditRecruitForm entry={entry} wording={task.card.whitelabelVerbage} />),
  }
  const deleteEntry = { id: 'delete-task-item', iconKey: 'delete', title: t('delete', 'Delete'), onClick: () => void remove() }
  const date = entry.date && formatDate(new Date(Number(entry.date)), 'MMM D, YYYY, h:mmA')
  return (
    <li className="pledge-entry">
      <div>
        {useReportParts(entry, task.card.whitelabelVerbage).map(({ icon: Icon, title, content }) => (
          <section key={title}>
            <h4>
              <Icon size={18} />
              {title} · {entry.label}
            </h4>
            <time>{date}</time>
            {content}
          </section>
        ))}
      </div>
      <DropdownMenu menuList={entry.verifier ? [edit, deleteEntry] : [deleteEntry]} />
    </li>
  )
}
