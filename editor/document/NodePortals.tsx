import { type ReactNode, useSyncExternalStore } from 'react'
import { createPortal } from 'react-dom'

/** Renders the React components of a document's nodes separately from the editor, so that typing doesn't render them again. */
export class NodePortals {
  private portals = new Map<HTMLElement, { key: string; content: ReactNode }>()
  private listeners = new Set<() => void>()
  private count = 0
  list: { key: string; element: HTMLElement; content: ReactNode }[] = []

  subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  set(element: HTMLElement, content: ReactNode) {
    this.portals.set(element, { key: this.portals.get(element)?.key ?? `${this.count++}`, content })
    this.publish()
  }

  delete(element: HTMLElement) {
    this.portals.delete(element)
    this.publish()
  }

  private publish() {
    this.list = [...this.portals].map(([element, portal]) => ({ element, ...portal }))
    for (const listener of this.listeners) listener()
  }
}

export function NodePortalList({ portals }: { portals: NodePortals }) {
  const list = useSyncExternalStore(portals.subscribe, () => portals.list)
  return list.map(({ key, element, content }) => createPortal(content, element, key))
}
