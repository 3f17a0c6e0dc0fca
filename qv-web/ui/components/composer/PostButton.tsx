import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { useNewPost } from './useNewPost'

export function PostButton({ className }: { className?: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.newPost.newPostContainer' })
  const { canPost, isSending, submitPost } = useNewPost()
  return (
    <Button className={className} disabled={!canPost} loading={isSending} onClick={submitPost}>
      {t('post', 'Post')}
    </Button>
  )
}
