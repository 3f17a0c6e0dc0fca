import { useTranslation } from 'react-i18next'
import { CreateTitleForm } from './CreateTitleForm'
import type { CreateFormProps } from './createFormProps'

export default function CreateMapForm(props: CreateFormProps) {
  const { t } = useTranslation()
  return <CreateTitleForm {...props} heading={t('common:create_map', 'Create Map')} />
}
