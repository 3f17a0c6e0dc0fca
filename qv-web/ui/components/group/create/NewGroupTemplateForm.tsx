import { PaginatedGroupTemplates } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { useModal } from '../../../dsc/overlay/useModal'
import { SIDEBAR_FORM } from '../../../dsc/sidebar/sidebarTypes'
import { usePagedList } from '../../generic/PagedList'
import { useDrawer } from '../../sidebar/useDrawer'
import { NewFromTemplate } from './NewFromTemplate'

const PAGE_SIZE = 20

interface NewGroupTemplateFormProps {
  createSubgroup?: boolean
  /** The new group's parent. */
  parentId?: string
}

/** The first step of creating a group: its name, or a template. */
export default function NewGroupTemplateForm({ createSubgroup = true, parentId }: NewGroupTemplateFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.groupDashboard.plus_button' })
  const { closeModal } = useModal()
  const { openDrawer } = useDrawer()
  const templates = usePagedList({
    query: PaginatedGroupTemplates,
    variables: { limit: PAGE_SIZE },
    getPage: ({ paginatedGroupTemplates }) => paginatedGroupTemplates,
  })

  function openGroupForm(groupName: string, templateId?: string | null) {
    closeModal()
    openDrawer(SIDEBAR_FORM, { form: 'creategroup', data: { initialGeneratorAnswers: { parentId, templateId, groupName } } }, 'full')
  }

  return (
    <NewFromTemplate
      type="subgroup"
      draftKey={parentId ?? 'root'}
      heading={createSubgroup ? t('new_subgroup', 'Create Subgroup') : t('new_group', 'New group')}
      label={t('title', 'Name')}
      buttonLabel={t('create_blank', 'Create without a template')}
      templates={templates}
      describe={({ _id, profile }) => ({
        url: _id,
        title: profile?.full_name,
        description: profile?.short_bio,
        thumb: profile?.picture,
      })}
      create={(name, template) => openGroupForm(name, template?.url)}
    />
  )
}
