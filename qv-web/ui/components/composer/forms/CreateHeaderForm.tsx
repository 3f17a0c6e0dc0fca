import { useTranslation } from 'react-i18next'
import { CreateTitleForm } from './CreateTitleForm'
import type { NewPostFormProps } from './newPostFormProps'

/** Creates a heading for the cards that follow. */
export default function CreateHeaderForm(props: NewPostFormProps) {
  const { t } = useTranslation()
  return <CreateTitleForm {...props} heading={t('common:create_header', 'Create Header')} />
}
