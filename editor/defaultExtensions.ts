import type { EditorState } from 'prosemirror-state'
import type { ReactNode } from 'react'
import { EmptyPlaceholder, History, MaxLength, MessageLines, SaveKeys, SmartText, TrailingNode } from './behaviours/behaviours'
import { MarkdownPaste } from './behaviours/markdownPaste'
import { MentionTrigger } from './behaviours/mentionTrigger'
import { PageTags } from './behaviours/pageTags'
import type { Dictionary } from './dictionary'
import type { AnyExtension } from './document/ExtensionManager'
import { CodeInline } from './document/marks/CodeInline'
import { Link } from './document/marks/Link'
import { Placeholder } from './document/marks/Placeholder'
import { em, highlight, strikethrough, strong, TextMark, underline } from './document/marks/TextMark'
import { CheckboxItem, CheckboxList } from './document/nodes/checkboxes'
import { CodeBlock, CodeFence } from './document/nodes/code'
import { Embed } from './document/nodes/embed'
import { Heading } from './document/nodes/heading'
import { Image } from './document/nodes/image'
import { BulletList, ListItem, OrderedList } from './document/nodes/lists'
import { Mention } from './document/nodes/mention'
import { ContainerNotice } from './document/nodes/notice'
import { Table, TableCell, TableHeader, TableRow } from './document/nodes/tables'
import { Blockquote, Br, Doc, HorizontalRule, Paragraph, Text } from './document/nodes/textBlocks'
import type { ShowToast, UploadOptions } from './editorTypes'

export type ExtensionOptions = Omit<UploadOptions, 'dictionary'> & {
  dictionary: Dictionary
  readOnly?: boolean
  headingsOffset?: number
  placeholder?: string
  maxLength?: number
  isMessage?: boolean
  onShowToast?: ShowToast
  renderTag?: (tag: string) => ReactNode
  onSelectTable: (state: EditorState) => void
  onSelectRow: (index: number, state: EditorState) => void
  onSelectColumn: (index: number, state: EditorState) => void
  onKeyboardShortcut: () => void
  onClickLink?: (href: string, event: MouseEvent) => void
  onClickHashtag?: (href: string, event: MouseEvent) => void
  onHoverLink?: (event: MouseEvent) => boolean | undefined
  onSave?: () => void
  onSaveAndExit?: () => void
  onCancel?: () => void
  onMentionOpen: (search: string) => void
  onMentionClose: () => void
  isMentionOpen: () => boolean
}

/** The extensions of every editor. Their order determines which one handles a key or typed text first, and how marks are nested. */
export function defaultExtensions(options: ExtensionOptions): AnyExtension[] {
  return [
    new Doc(),
    new Text(),
    new Br(),
    new Paragraph(),
    new Blockquote(),
    new CodeBlock(options),
    new CodeFence(options),
    new CheckboxList(),
    new CheckboxItem(),
    new BulletList(),
    new Embed(),
    new Mention(),
    new ListItem(),
    new ContainerNotice(options),
    new Heading({ ...options, offset: options.headingsOffset }),
    new HorizontalRule(),
    new Image(options),
    new Table(),
    new TableCell(options),
    new TableHeader(options),
    new TableRow(),
    new TextMark(strong),
    new CodeInline(),
    new TextMark(em),
    new Placeholder(),
    new TextMark(underline),
    new Link(options),
    new TextMark(strikethrough),
    new TextMark(highlight),
    new OrderedList(),
    new History(),
    new SmartText(),
    ...(options.isMessage ? [new MessageLines()] : []),
    new TrailingNode(),
    new MarkdownPaste(options),
    new SaveKeys(options),
    new MentionTrigger({ onOpen: options.onMentionOpen, onClose: options.onMentionClose, isOpen: options.isMentionOpen }),
    new EmptyPlaceholder({ placeholder: options.placeholder }),
    new MaxLength(options),
    new PageTags(options),
  ]
}
