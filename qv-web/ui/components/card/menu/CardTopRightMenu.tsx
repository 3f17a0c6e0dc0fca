import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import type { ContentCard } from '../contentCard'
import type { CardScreenProps } from '../screens'
import { getTopRightList } from './cardMenu'
import { useCardActions } from './useCardActions'

interface CardTopRightMenuProps extends Pick<CardScreenProps, 'activeQuery' | 'chapterSettings'> {
  card: ContentCard
  /** Makes the menu button readable on a picture. */
  isOnPicture?: boolean
}

export function CardTopRightMenu({ card, isOnPicture, ...context }: CardTopRightMenuProps) {
  const { t } = useTranslation()
  const actions = useCardActions(card, context)
  return (
    <div className="card-menu">
      <DropdownMenu menuList={() => getTopRightList(card, actions, t)} inverted={isOnPicture} />
    </div>
  )
}
