import { useTranslation } from 'react-i18next'

export function PostDestination({ title }: { title: string }) {
  const { t } = useTranslation()
  return (
    <>
      {t('common:global.verbs.posting_into', 'Posting in')} {title}
    </>
  )
}
