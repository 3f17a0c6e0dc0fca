import type { Node } from 'prosemirror-model'
import type { EditorView, NodeView } from 'prosemirror-view'
import type { ReactNode } from 'react'
import type { EditorInstance } from '../editorTypes'
import { dark, type EditorTheme, light } from '../theme'

export type ComponentViewProps = {
  theme: EditorTheme
  node: Node
  isSelected: boolean
  isEditable: boolean
  getPos: () => number | undefined
}

type ComponentViewOptions = { editor: EditorInstance; node: Node; view: EditorView; getPos: () => number | undefined }

/** Renders a ProseMirror node with a React component. */
export class ComponentView implements NodeView {
  dom: HTMLElement
  node: Node
  isSelected = false

  constructor(
    readonly component: (props: ComponentViewProps) => ReactNode,
    readonly options: ComponentViewOptions,
  ) {
    this.node = options.node
    this.dom = document.createElement(this.node.type.isInline ? 'span' : 'div')
    this.renderElement()
  }

  renderElement() {
    const { editor, view, getPos } = this.options
    const theme = editor.props.theme ?? (editor.props.dark ? dark : light)
    const { node, isSelected } = this
    editor.portals.set(this.dom, this.component({ theme, node, isSelected, isEditable: view.editable, getPos }))
  }

  update(node: Node) {
    if (node.type !== this.node.type) return false
    const isChanged = !node.sameMarkup(this.node)
    this.node = node
    if (isChanged) this.renderElement()
    return true
  }

  selectNode() {
    this.select(true)
  }

  deselectNode() {
    this.select(false)
  }

  private select(isSelected: boolean) {
    if (!this.options.view.editable) return
    this.isSelected = isSelected
    this.renderElement()
  }

  /** The component handles all events except drag and drop, with which ProseMirror moves the node in the document. */
  stopEvent(event: Event) {
    return !/^drag|^drop/.test(event.type)
  }

  ignoreMutation() {
    return true
  }

  destroy() {
    this.options.editor.portals.delete(this.dom)
  }
}
