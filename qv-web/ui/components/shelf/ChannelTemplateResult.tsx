import { useTranslation } from 'react-i18next'
import { IconButton } from '../../dsc/button/IconButton'
import { PlusIcon } from '../../dsc/icons'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { Row } from '../../dsc/list/Row'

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

/** A template in a list, with a button to choose it. */
export function ChannelTemplateResult({ item, handleSelectedTemplate }: ChannelTemplateResultProps) {
  const { t } = useTranslation()
  const { description, thumb } = item
  const title = item.title ?? ''
  return (
    <Row
      element="li"
      className="channelTemplate-form-results"
      avatar={{ name: title, picture: thumb || getDefaultCoverImage(title), isPerson: false }}
      end={
        <IconButton
          variant="secondary"
          label={t('common:imports.qvWeb.ui.components.shelf.ChannelTemplateResult.use', { defaultValue: 'Use {{title}}', title })}
          onClick={() => handleSelectedTemplate(title, item.url ?? '')}
        >
          <PlusIcon />
        </IconButton>
      }
    >
      <strong dir="auto">{title}</strong>
      {description && <p dir="auto">{description}</p>}
    </Row>
  )
}
