import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { SearchBoxCards } from '../../../dsc/select/SearchBoxCards'
import { ALIAS_GROUP } from '../../card/cardTypes'
import './createForm.css'
import type { NewPostFormProps } from './newPostFormProps'

/** Creates a card that shows a group, as soon as a group is selected. */
export default function CreateGroupForm({ submit, isSending }: NewPostFormProps) {
  const { t } = useTranslation()
  return (
    <>
      <h3>{t('common:create_group_card', 'Create Group Card')}</h3>
      <LoaderBar isLoading={isSending} />
      <div className="create-form-search">
        <SearchBoxCards
          type="groups"
          renderNoResults
          fullWidth
          placeholderText={t('common:search_groups', 'Search groups')}
          onSelect={({ _id, profile }) => submit({ title: profile?.full_name, aliases: [{ url: _id, type: ALIAS_GROUP }] })}
        />
      </div>
    </>
  )
}
