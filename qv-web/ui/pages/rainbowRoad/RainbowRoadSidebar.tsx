import { useCurrentUser } from 'qv-core/client/currentUser'
import { startTransition, useOptimistic, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useAction } from '../../components/generic/useAction'
import { RainbowWithImage } from '../../components/quest/road/RainbowWithImage'
import { getNodeDisplayInfo, getStopNames, type NodeDisplayInfo, toRoadNodeInputs } from '../../components/quest/road/roadNodes'
import { IconButton } from '../../dsc/button/IconButton'
import { DragHandle } from '../../dsc/drag/DragHandle'
import { moveItem } from '../../dsc/drag/moveItem'
import { useDragRow } from '../../dsc/drag/useDragRow'
import { PlusIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { Picture } from '../../dsc/image/Picture'
import { SearchOverlayInput } from '../../dsc/input/SearchOverlayInput'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { useModal } from '../../dsc/overlay/useModal'
import { RainbowRoadLoading } from './RainbowRoadLoading'
import { getNodeForm } from './RainbowRoadNodeForm'
import './RainbowRoadSidebar.css'
import { type RainbowRoadState, useRainbowRoad } from './useRainbowRoad'
import { useRoadSearch } from './useRoadSearch'

/** A list of all stops of a road, in which editors can change them. */
export function RainbowRoadSidebar({ url }: { url: string }) {
  const road = useRainbowRoad(url)
  return road ? <SidebarContent road={road} /> : <RainbowRoadLoading />
}

function SidebarContent({ road }: { road: RainbowRoadState }) {
  const { data, cssVars, updateNode, removeNode, orderNodes } = road
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const openSearch = useRoadSearch(road)
  const [filter, setFilter] = useState('')
  const matchesFilter = ({ title }: NodeDisplayInfo) => title.toLowerCase().includes(filter.trim().toLowerCase())
  const canEdit = Boolean(data.loggedInUserCanEdit)
  const NodeForm = getNodeForm(data)

  const nodes = data.nodes ?? []
  const names = getStopNames(nodes)
  /** The new order is shown while it is being saved. */
  const [order, setOrder] = useOptimistic<readonly string[]>(names)
  const [save] = useAction(orderNodes)
  const lastSave = useRef<Promise<unknown>>(Promise.resolve())
  const move = (moved: string, target: string) =>
    startTransition(async () => {
      const next = moveItem(order, moved, target)
      setOrder(next)
      // Save one change after the other, as each builds on the previous order.
      lastSave.current = lastSave.current.then(() => save(order, next))
      await lastSave.current
    })

  const edit = (index: number) =>
    newModal(
      <NodeForm
        title="Edit Node"
        buttonText={t('common:global.verbs.save', 'Save')}
        node={toRoadNodeInputs([nodes[index]!])[0]}
        onSubmit={(input) => updateNode(index, input)}
      />,
    )

  return (
    <section className={`rainbow-road-sidebar ${data.rainbowRoadSettings?.body?.darkMode ? 'dark-body' : ''}`.trimEnd()} style={cssVars}>
      <header>
        <RainbowWithImage url={data.media?.icon || getDefaultThumbImage(data.title)} />
        <h1>{data.title}</h1>
      </header>
      <div className="rr-sidebar-tools">
        <SearchOverlayInput value={filter} onChange={setFilter} />
        <IconButton label="Add to Rainbow Road" onClick={openSearch}>
          <PlusIcon />
        </IconButton>
      </div>
      <ol>
        {order.map((name) => {
          const index = names.indexOf(name)
          const info = index >= 0 && getNodeDisplayInfo(nodes[index]!, t, currentUser)
          return (
            info &&
            matchesFilter(info) && (
              <RainbowRoadSidebarItem
                key={name}
                {...{ name, info }}
                loggedInUserCanEdit={canEdit}
                // In a filtered list the user couldn't see where the stop goes.
                canMove={canEdit && !filter && nodes.length > 1}
                insertBefore={(moved) => move(moved, name)}
                editNode={() => edit(index)}
                removeNode={() => removeNode(index)}
              />
            )
          )
        })}
      </ol>
    </section>
  )
}

interface RainbowRoadSidebarItemProps {
  /** Identifies the stop when it is moved. */
  name: string
  info: NodeDisplayInfo
  loggedInUserCanEdit: boolean
  canMove: boolean
  /** Called when another stop is dropped on this one. */
  insertBefore(moved: string): void
  editNode(): void
  removeNode(): void
}

export function RainbowRoadSidebarItem(props: RainbowRoadSidebarItemProps) {
  const { name, info, loggedInUserCanEdit, canMove, insertBefore, editNode, removeNode } = props
  const { to, picture, alt, type, author, reference, title, description } = info
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const { row, state, handle } = useDragRow<string, HTMLLIElement>(name, insertBefore)
  return (
    <li ref={row} data-drag={state}>
      {canMove && <DragHandle name={title} {...handle} />}
      <Link to={to} className="rr-sidebar-node" onClick={closeModal}>
        {picture ? (
          <Picture url={picture} alt={alt} resolutions={[75, 150, 300]} maxWidth={75} disableLink />
        ) : (
          <Avatar name={title} size={64} isPerson={false} />
        )}
        <span>
          <small className="rr-sidebar-kind">{[type, author].filter(Boolean).join(' • ')}</small>
          {reference && (
            <small>{reference.flatMap(({ preposition, value }) => (preposition ? [preposition, value] : [value])).join(' ')}</small>
          )}
          <strong>{title}</strong>
          {!reference && description && <span>{description}</span>}
        </span>
      </Link>
      {loggedInUserCanEdit && (
        <DropdownMenu
          inverted="nobg"
          ariaLabel={t('common:global.options', 'Options')}
          menuList={[
            { id: 'edit', title: t('common:global.verbs.edit', 'Edit'), iconKey: 'Edit', onClick: editNode },
            { id: 'remove', title: t('common:global.verbs.remove', 'Remove'), iconKey: 'Delete', onClick: removeNode },
          ]}
        />
      )}
    </li>
  )
}
