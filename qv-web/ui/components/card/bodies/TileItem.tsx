import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { parseNotificationLink } from 'qv-core/utilities/notificationLink'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { ChevronRightIcon, LinkIcon } from '../../../dsc/icons'
import { getBackgroundImageSet } from '../../../dsc/image/backgroundImageSet'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { SIDEBAR_FORM } from '../../../dsc/sidebar/sidebarTypes'
import { useDrawer } from '../../sidebar/useDrawer'
import { CardTitle } from '../CardTitle'
import { ALIAS_EXTERNAL_LINK, ALIAS_GENERATOR } from '../cardTypes'
import type { ContentCard } from '../contentCard'
import { getTileDisplay, isTileAlias, type TileAlias } from '../tileDisplay'
import './TileItem.css'

const MAX_IN_ONE_COLUMN = 5

/** A set of links, shown as tiles or as a list. */
export default function TileItem({ card }: { card: ContentCard }) {
  const aliases = (card.aliases ?? []).filter(isTileAlias)
  const groupId = card.reference?.groupSource?._id
  if (card.library_settings?.defaultViewType === ViewType.Listview) {
    return (
      <div className={`link-tile-list ${aliases.length > MAX_IN_ONE_COLUMN ? 'in-columns' : ''}`}>
        {card.title && <CardTitle>{card.title}</CardTitle>}
        {aliases.map((alias, index) => (
          <TileLink key={index} alias={alias} groupId={groupId} className="link-tile-row">
            {alias.icon ? <img src={alias.icon} alt="" /> : <LinkIcon />}
            <span dir="auto">{alias.title}</span>
            <ChevronRightIcon />
          </TileLink>
        ))}
      </div>
    )
  }
  return (
    <div className="link-tiles">
      {aliases.map((alias, index) => (
        <TileLink key={index} alias={alias} groupId={groupId} className="link-tile">
          <LinkTile alias={alias} showArrow={aliases.length === 1} />
        </TileLink>
      ))}
    </div>
  )
}

const LinkTile = ({ alias, showArrow }: { alias: TileAlias; showArrow: boolean }) => (
  <>
    <TileBackground alias={alias} />
    <strong dir="auto">{getTileDisplay(alias).title}</strong>
    {showArrow && <ChevronRightIcon />}
  </>
)

function TileBackground({ alias }: { alias: TileAlias }) {
  const { color, picture } = getTileDisplay(alias)
  if (color) return <div className="link-tile-background" style={{ backgroundColor: color }} />
  const [src, srcSet] = getBackgroundImageSet(picture, 300)
  return <ImageSetBackground className="link-tile-background picture" src={src} srcSet={srcSet} />
}

interface TileLinkProps {
  alias: TileAlias
  groupId?: string
  className: string
  children: ReactNode
}

function TileLink({ alias, groupId, ...props }: TileLinkProps) {
  const { openDrawer } = useDrawer()
  const { to } = getTileDisplay(alias)
  if (alias.type === ALIAS_EXTERNAL_LINK) return <SmartLink {...props} to={to} />
  if (alias.type !== ALIAS_GENERATOR) return <Link {...props} to={to} />
  return <button {...props} type="button" onClick={() => openDrawer(SIDEBAR_FORM, getGeneratorOptions(to, groupId), 'full')} />
}

/** Reads the form to open and its initial answers from the tile's URL. The new record will belong to the card's group. */
function getGeneratorOptions(url: string, groupId: string | undefined) {
  const link = parseNotificationLink(url)
  const { keyword, data } = link && 'keyword' in link ? link : { keyword: undefined, data: {} }
  const answers = { parentId: groupId, ...(Object(data) as { initialGeneratorAnswers?: object }).initialGeneratorAnswers }
  return { ...link, form: keyword || 'creategroup', data: { ...Object(data), initialGeneratorAnswers: answers } }
}
