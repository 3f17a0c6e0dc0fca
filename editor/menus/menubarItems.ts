import type { EditorState } from 'prosemirror-state'
import { CellSelection, isInTable, selectedRect, type TableRect } from 'prosemirror-tables'
import type { EditorView } from 'prosemirror-view'
import { CodeIcon, LinkIcon, TrashIcon } from 'qv-web/ui/dsc/icons'
import type { IconProps } from 'qv-web/ui/dsc/icons/Icon'
import type { ComponentType } from 'react'
import type { Dictionary } from '../dictionary'
import type { CommandTable } from '../document/ExtensionManager'
import { markIsActive, nodeIsActive } from '../document/queries'
import type { UploadOptions } from '../editorTypes'
import {
  AlignCenterIcon,
  AlignLeftIcon,
  AlignRightIcon,
  BoldIcon,
  BulletedListIcon,
  InsertAboveIcon,
  InsertBelowIcon,
  InsertLeftIcon,
  InsertRightIcon,
  ItalicIcon,
  OrderedListIcon,
  QuoteIcon,
  StrikeThroughIcon,
  TableIcon,
} from './editorIcons'
import { HeadingsDropdown } from './HeadingsDropdown'
import { ImageDropdown } from './ImageDropdown'

/** Props of an item with a component of its own. */
export type MenubarItemProps = {
  view: EditorView
  commands: CommandTable
  label: string
  isActive?: boolean
  isDisabled?: boolean
  upload: UploadOptions
}

export type MenubarItem = {
  /** The command that the item runs, or its role in the layout. */
  name: string
  tooltip?: keyof Dictionary
  icon?: ComponentType<IconProps>
  /** Rendered instead of a button. */
  component?: ComponentType<MenubarItemProps>
  active?: boolean
  attrs?: object
  /** False if the command isn't available here. */
  visible?: boolean
}

const separator: MenubarItem = { name: 'separator' }

function textItems(state: EditorState, isFull: boolean): MenubarItem[] {
  const { nodes, marks } = state.schema
  const inList = ['ordered_list', 'bullet_list', 'checkbox_list'].some((name) => nodeIsActive(nodes[name])(state))
  const inHeading = [1, 2, 3, 4].some((level) => nodeIsActive(nodes.heading, { level })(state))
  const blocksAllowed = !inList && !isInTable(state)
  const listsAllowed = !inList && !inHeading
  const mark = (name: string, tooltip: keyof Dictionary, icon: ComponentType<IconProps>): MenubarItem => ({
    name,
    tooltip,
    icon,
    active: markIsActive(marks[name])(state),
  })
  const block = (name: string, tooltip: keyof Dictionary, icon: ComponentType<IconProps>, visible: boolean): MenubarItem => ({
    name,
    tooltip,
    icon,
    visible,
    active: nodeIsActive(nodes[name])(state),
  })
  return [
    { name: 'heading', tooltip: 'heading', component: HeadingsDropdown, active: inHeading, visible: blocksAllowed },
    ...(isFull ? [] : [{ name: 'divider-spacer' }]),
    mark('strong', 'strong', BoldIcon),
    mark('em', 'em', ItalicIcon),
    mark('strikethrough', 'strikethrough', StrikeThroughIcon),
    mark('code_inline', 'codeInline', CodeIcon),
    block('blockquote', 'quote', QuoteIcon, blocksAllowed),
    block('bullet_list', 'bulletList', BulletedListIcon, listsAllowed),
    block('ordered_list', 'orderedList', OrderedListIcon, listsAllowed),
    { name: 'createTable', tooltip: 'table', icon: TableIcon, attrs: { rowsCount: 3, colsCount: 3 }, visible: blocksAllowed && !inHeading },
    ...(isFull ? [{ name: 'line-break' }] : []),
    { ...mark('link', 'createLink', LinkIcon), attrs: { href: '' }, visible: !state.selection.empty },
    ...(isFull ? [{ name: 'image', tooltip: 'image', component: ImageDropdown } satisfies MenubarItem] : []),
  ]
}

function columnItems({ table, map }: TableRect, index: number): MenubarItem[] {
  const currentAlignment = table.nodeAt(map.map[index])?.attrs.alignment
  const align = (alignment: string, tooltip: keyof Dictionary, icon: ComponentType<IconProps>): MenubarItem => ({
    name: 'setColumnAttr',
    tooltip,
    icon,
    attrs: { index, alignment },
    active: alignment === currentAlignment,
  })
  return [
    align('left', 'alignLeft', AlignLeftIcon),
    align('center', 'alignCenter', AlignCenterIcon),
    align('right', 'alignRight', AlignRightIcon),
    separator,
    { name: 'addColumnBefore', tooltip: 'addColumnBefore', icon: InsertLeftIcon },
    { name: 'addColumnAfter', tooltip: 'addColumnAfter', icon: InsertRightIcon },
    separator,
    { name: 'deleteColumn', tooltip: 'deleteColumn', icon: TrashIcon },
  ]
}

const rowItems = (index: number): MenubarItem[] => [
  { name: 'addRowAfter', tooltip: 'addRowBefore', icon: InsertAboveIcon, attrs: { index: index - 1 }, visible: index !== 0 },
  { name: 'addRowAfter', tooltip: 'addRowAfter', icon: InsertBelowIcon, attrs: { index } },
  separator,
  { name: 'deleteRow', tooltip: 'deleteRow', icon: TrashIcon },
]

/** The menu bar's items for the current selection: table commands if cells are selected, and text commands otherwise. */
export function menubarItems(state: EditorState, menuType?: string): MenubarItem[] {
  const { selection } = state
  if (selection instanceof CellSelection) {
    const rect = selectedRect(state)
    const [isColumn, isRow] = [selection.isColSelection(), selection.isRowSelection()]
    if (isColumn && isRow) return [{ name: 'deleteTable', tooltip: 'deleteTable', icon: TrashIcon }]
    if (isColumn) return columnItems(rect, rect.left)
    if (isRow) return rowItems(rect.top)
  }
  return textItems(state, menuType === 'full')
}
