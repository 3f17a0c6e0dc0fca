import { useTranslation } from 'react-i18next'

export function LinkError() {
  const { t } = useTranslation()
  return (
    <p className="new-post-link-error" role="alert">
      {t('common:imports.qvWeb.ui.components.content.newPost.newPostContainer.urlLinkError', "This link can't be opened.")}
    </p>
  )
}
