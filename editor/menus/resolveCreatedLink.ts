import type { EditorView } from 'prosemirror-view'
import type { Dictionary } from '../dictionary'
import { type ShowToast, ToastType } from '../editorTypes'

type CreateOptions = { onCreateLink?: (title: string) => Promise<string>; onShowToast?: ShowToast; dictionary: Dictionary }

/** The provisional URL of a link whose target is still being created. */
export const temporaryUrl = (title: string) => `creating#${title}…`

/** Replaces the URL of all links to `from`, or removes these links if `to` is null. */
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

/** Sets the URL of a new link once its target has been created, or removes the link if that fails. The user may have deleted it by then. */
export async function resolveCreatedLink(view: EditorView, title: string, options: CreateOptions) {
  const { onCreateLink, onShowToast, dictionary } = options
  const href = await onCreateLink?.(title).catch(() => null)
  if (view.isDestroyed || href === undefined) return
  const isReplaced = replaceUrl(view, temporaryUrl(title), href)
  if (href === null && isReplaced) onShowToast?.(dictionary.createLinkError, ToastType.Error)
}
