import type { EditorView } from 'prosemirror-view'
import type { Dictionary } from '../dictionary'
import { type ShowToast, ToastType } from '../editorTypes'

type CreateOptions = { onCreateLink?: (title: string) => Promise<string>; onShowToast?: ShowToast; dictionary: Dictionary }

/** Marks a link whose target is still being made. */
export const temporaryUrl = (title: string) => `creating#${title}…`

/** Gives every text that carries one address another one, or none. */
function replaceUrl({ state, dispatch }: EditorView, from: string, to: string | null): boolean {
  const { link } = state.schema.marks
  const transaction = state.tr
  state.doc.descendants((node, position) => {
    const mark = link.isInSet(node.marks)
    if (!node.isInline || mark?.attrs.href !== from) return
    const end = position + node.nodeSize
    transaction.removeMark(position, end, link)
    if (to) transaction.addMark(position, end, link.create({ href: to }))
  })
  if (!transaction.docChanged) return false
  dispatch(transaction)
  return true
}

/** Waits for the target of a new link, which may have been deleted by then. */
export async function resolveCreatedLink(view: EditorView, title: string, options: CreateOptions) {
  const { onCreateLink, onShowToast, dictionary } = options
  const href = await onCreateLink?.(title).catch(() => null)
  if (view.isDestroyed || href === undefined) return
  const isThere = replaceUrl(view, temporaryUrl(title), href)
  if (href === null && isThere) onShowToast?.(dictionary.createLinkError, ToastType.Error)
}
