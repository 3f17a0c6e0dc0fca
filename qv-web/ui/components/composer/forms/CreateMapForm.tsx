import { useTranslation } from 'react-i18next'
import { CreateTitleForm } from './CreateTitleForm'
import type { NewPostFormProps } from './newPostFormProps'

export default function CreateMapForm(props: NewPostFormProps) {
  const { t } = useTranslation()
  return <CreateTitleForm {...props} heading={t('common:create_map', 'Create Map')} />
}
