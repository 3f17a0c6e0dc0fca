import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { PlusIcon } from '../../dsc/icons'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { PictureRow } from '../generic/PictureRow'

interface Template {
  title?: string | null
  description?: string | null
  url?: string | null
  thumb?: string | null
}

interface ChannelTemplateResultProps {
  item: Template
  handleSelectedTemplate(title: string, url: string): void
}

/** A template in a list, with the button that takes it. */
export function ChannelTemplateResult({ item, handleSelectedTemplate }: ChannelTemplateResultProps) {
  const { t } = useTranslation()
  const { description, thumb } = item
  const title = item.title ?? ''
  return (
    <li className="channelTemplate-form-results">
      <PictureRow picture={thumb || getDefaultCoverImage(title)} title={title} text={description}>
        <IconButton
          variant="secondary"
          label={t('common:imports.qvWeb.ui.components.shelf.ChannelTemplateResult.use', { defaultValue: 'Use {{title}}', title })}
          onClick={() => handleSelectedTemplate(title, item.url ?? '')}
        >
          <PlusIcon />
        </IconButton>
      </PictureRow>
    </li>
  )
}
