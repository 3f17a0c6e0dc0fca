import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import { CopyIcon } from '../icons'
import './CopyableText.css'
import { useCopyToClipboard } from './useCopyToClipboard'

export function CopyableText({ text, className = '' }: { text: string; className?: string }) {
  const { t } = useTranslation()
  const copyToClipboard = useCopyToClipboard()
  return (
    <section className={`dsc-display-copyableText ${className}`}>
      <span>{text}</span>
      <Button variant="secondary" size="small" icon={<CopyIcon size={16} />} onClick={() => copyToClipboard(text)}>
        {t('common:copy', 'Copy')}
      </Button>
    </section>
  )
}
