import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { IconButton } from '../../../../dsc/button/IconButton'
import { DragHandle } from '../../../../dsc/drag/DragHandle'
import { moveItem } from '../../../../dsc/drag/moveItem'
import { useDragRow } from '../../../../dsc/drag/useDragRow'
import { ImageIcon, TrashIcon } from '../../../../dsc/icons'
import { getBackgroundImageSet } from '../../../../dsc/image/backgroundImageSet'
import { ImagePicker } from '../../../../dsc/image/ImagePicker'
import { ImageSetBackground } from '../../../../dsc/image/ImageSetBackground'
import { ICON_CHOICES } from '../../../../dsc/image/iconChoices'
import { TextField } from '../../../../dsc/input/TextField'
import { UrlField } from '../../../../dsc/input/UrlField'
import { DropdownMenu, type DropdownMenuHandle } from '../../../../dsc/menu/DropdownMenu'
import { useModal } from '../../../../dsc/overlay/useModal'
import { ALIAS_EXTERNAL_LINK } from '../../cardTypes'
import { deleteAliasItem, type EditedTile, getEditedTileDisplay, getTileKey, updateAliasItem } from './editedTile'
import './LinkTileEditor.css'

interface LinkTileEditorProps {
  tiles: readonly EditedTile[]
  viewType?: string | null
  /** Returns the tile's default picture if the tile currently has another picture. */
  getUnusedDefault(tile: EditedTile): string | null | undefined
  onChange(tiles: EditedTile[]): void
}

/** A sortable list of editable tiles. */
export function LinkTileEditor({ tiles, viewType, getUnusedDefault, onChange }: LinkTileEditorProps) {
  const Tile = viewType === ViewType.Listview ? TileRow : TileCard
  return (
    <ol className={viewType === ViewType.Listview ? 'edited-tiles rows' : 'edited-tiles'}>
      {tiles.map((tile) => (
        <Tile
          key={getTileKey(tile)}
          tile={tile}
          unusedDefault={getUnusedDefault(tile)}
          insertBefore={(moved) => onChange(moveItem(tiles, moved, tile))}
          change={(changes) => onChange(updateAliasItem(tiles, tile, changes))}
          remove={() => onChange(deleteAliasItem(tiles, tile))}
        />
      ))}
    </ol>
  )
}

interface TileProps {
  tile: EditedTile
  unusedDefault: string | null | undefined
  insertBefore(moved: EditedTile): void
  change(changes: Partial<EditedTile>): void
  remove(): void
}

function TileCard({ tile, unusedDefault, insertBefore, change, remove }: TileProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.linkTile' })
  const { newModal } = useModal()
  const { row, state, handle } = useDragRow<EditedTile, HTMLLIElement>(tile, insertBefore)
  const { color, picture, title } = getEditedTileDisplay(tile)
  const [src, srcSet] = getBackgroundImageSet(picture, 300)
  const choosePicture = () =>
    newModal(<ImagePicker onImageSelect={(thumb) => change({ thumb })} />, {
      className: 'image-picker-modal no-bottom-padding full-height',
    })
  const background = t('background_color', 'Background Color')
  return (
    <li ref={row} data-drag={state}>
      <ImageSetBackground
        className="edited-tile-picture"
        src={color ? '' : src}
        srcSet={color ? '' : srcSet}
        style={color ? { backgroundColor: color, backgroundImage: 'unset' } : undefined}
      >
        <DragHandle name={title} {...handle} />
        <IconButton size="small" label={t('choose_picture', 'Choose a picture')} onClick={choosePicture}>
          <ImageIcon size={18} />
        </IconButton>
        <DeleteButton remove={remove} />
      </ImageSetBackground>
      <TileTextFields tile={tile} change={change} />
      <TileField
        name="color"
        placeholder={`${background} (e.g. #000000)`}
        value={tile.color}
        onChange={(value) => change({ color: value })}
      />
      {unusedDefault !== undefined && (
        <Button variant="quiet" size="small" onClick={() => change({ thumb: unusedDefault })}>
          Use Default Image
        </Button>
      )}
    </li>
  )
}

function TileRow({ tile, insertBefore, change, remove }: TileProps) {
  const { row, state, handle } = useDragRow<EditedTile, HTMLLIElement>(tile, insertBefore)
  return (
    <li ref={row} data-drag={state}>
      <DragHandle name={tile.title} {...handle} />
      <IconChoice icon={tile.icon} choose={(icon) => change({ icon })} />
      <div>
        <TileTextFields tile={tile} change={change} />
      </div>
      <DeleteButton remove={remove} />
    </li>
  )
}

function IconChoice({ icon, choose }: { icon?: string | null; choose(icon: string): void }) {
  const menu = useRef<DropdownMenuHandle>(null)
  const choices = (
    <div className="tile-icon-choices">
      <strong>Select an Icon</strong>
      {ICON_CHOICES.map(({ name, value }) => (
        <button
          key={name}
          type="button"
          aria-pressed={value === icon}
          onClick={() => {
            choose(value)
            menu.current?.toggleMenu()
          }}
        >
          <img src={value} alt={name} />
        </button>
      ))}
    </div>
  )
  return (
    <DropdownMenu ref={menu} buttonClass="tile-icon" ariaLabel="Select an Icon" disableMobileMenu menuBlockOverride={choices}>
      {icon && <img src={icon} alt="" />}
      <span aria-hidden="true">▾</span>
    </DropdownMenu>
  )
}

const TileTextFields = ({ tile, change }: Pick<TileProps, 'tile' | 'change'>) => (
  <>
    <TileField name="title" placeholder="Tile Title" value={tile.title} onChange={(title) => change({ title })} />
    {tile.type === ALIAS_EXTERNAL_LINK && (
      <UrlField name="url" placeholder="External URL" value={tile.url ?? ''} onChange={(url) => change({ url })} />
    )}
  </>
)

interface TileFieldProps {
  name: string
  placeholder: string
  value?: string | null
  onChange(value: string): void
}

const TileField = ({ value, ...props }: TileFieldProps) => <TextField {...props} maxLength={256} autoComplete="off" value={value ?? ''} />

function DeleteButton({ remove }: Pick<TileProps, 'remove'>) {
  const { t } = useTranslation()
  return (
    <IconButton size="small" label={t('common:imports.qvWeb.ui.components.card.linkTile.delete_tile', 'Delete Tile')} onClick={remove}>
      <TrashIcon size={18} />
    </IconButton>
  )
}
