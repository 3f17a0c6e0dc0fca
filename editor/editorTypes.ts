import type { InputRule } from 'prosemirror-inputrules'
import type { MarkSpec, NodeSpec, Schema } from 'prosemirror-model'
import type { Plugin } from 'prosemirror-state'
import type { EditorView, NodeViewConstructor } from 'prosemirror-view'
import type { ComponentType } from 'react'
import type { Dictionary } from './dictionary'
import type { CommandTable, ExtensionManager } from './document/ExtensionManager'
import type { MarkdownParser } from './document/MarkdownParser'
import type { NodePortals } from './document/NodePortals'
import type { MarkdownSerializer } from './document/serializing/MarkdownSerializer'
import type { EditorTheme } from './theme'

export type EmbedMatch = readonly (string | undefined)[]

export type EmbedAttrs = { href: string; component: ComponentType<EmbedProps>; matches: EmbedMatch }

export type EmbedProps = { attrs: EmbedAttrs; isSelected: boolean; isEditable: boolean; theme: EditorTheme }

/** A type of URL that is shown as embedded content, such as a video. */
export type EmbedDescriptor = {
  title: string
  keywords: string
  icon: ComponentType
  matcher: (href: string) => EmbedMatch | null | undefined
  component: ComponentType<EmbedProps>
}

export type MentionParticipant = {
  id: string
  key: string
  display: string
  userThumb?: string | null
  /** Distinguishes people with the same name. */
  detail?: string | null
}

export const ToastType = { Info: 'info', Error: 'error' } as const
export type ToastType = (typeof ToastType)[keyof typeof ToastType]

export type ShowToast = (message: string, type: ToastType) => void

export type UploadOptions = {
  uploadImage?: (file: File) => Promise<string | undefined>
  onImageUploadStart?: () => void
  onImageUploadStop?: () => void
  /** Receives pasted and dropped images if the text can't contain any. */
  onPictures?: (files: File[]) => void
  onShowToast?: ShowToast
  dictionary: Dictionary
}

/** Shared by the extensions of one mounted editor. Its fields are set while the editor is created. */
export type EditorInstance = {
  element: HTMLElement | null
  props: { embeds: readonly EmbedDescriptor[]; dark?: boolean; theme?: EditorTheme; template?: boolean; readOnly?: boolean }
  portals: NodePortals
  extensions: ExtensionManager
  nodes: Record<string, NodeSpec>
  marks: Record<string, MarkSpec>
  plugins: Plugin[]
  schema: Schema
  keymaps: Plugin[]
  serializer: MarkdownSerializer
  parser: MarkdownParser
  inputRules: InputRule[]
  nodeViews: Record<string, NodeViewConstructor>
  view: EditorView
  commands: CommandTable
}
