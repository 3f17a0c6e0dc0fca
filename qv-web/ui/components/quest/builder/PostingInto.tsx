import { useTranslation } from 'react-i18next'

export function PostingInto({ title }: { title: string }) {
  const { t } = useTranslation()
  return (
    <>
      {t('common:global.verbs.posting_into', 'Posting in')} {title}
    </>
  )
}
