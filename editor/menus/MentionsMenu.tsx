import type { EditorView } from 'prosemirror-view'
import { Avatar } from 'qv-web/ui/dsc/image/Avatar'
import { keepPositioned } from 'qv-web/ui/dsc/menu/keepPositioned'
import { type CSSProperties, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import type { CommandTable } from '../document/ExtensionManager'
import type { MentionParticipant } from '../editorTypes'
import { positionMentions } from './positionMentions'

type MentionsMenuProps = {
  isActive: boolean
  /** Tells the editor whether the menu handles Enter, Tab and the arrow keys. */
  isOpen: RefObject<boolean>
  commands: CommandTable
  view: EditorView
  search: string
  onClose: () => void
  participants?: MentionParticipant[]
  isSearching?: boolean
  noMobileMention?: boolean
  style: CSSProperties
}

const MENU_ID = 'block-menu-container'
const optionId = ({ key }: MentionParticipant) => `mention-${encodeURIComponent(key)}`

/** Suggests people for a mention that is being typed. */
export function MentionsMenu({ isActive, isOpen, participants = [], isSearching, ...props }: MentionsMenuProps) {
  const isShown = isActive && participants.length > 0
  useLayoutEffect(() => {
    isOpen.current = isShown
  })
  useDeferredKey(props.view, isActive && !isShown && Boolean(isSearching))
  return isShown && <OpenMentionsMenu {...props} participants={participants} />
}

/**
 * A fast typist presses Enter before the suggestions have loaded. The key press is held back until they arrive or another key is pressed.
 */
function useDeferredKey({ dom }: EditorView, isAwaited: boolean) {
  const deferredEvent = useRef<KeyboardEvent>(undefined)
  useEffect(() => {
    function sendDeferredKey() {
      const key = deferredEvent.current
      deferredEvent.current = undefined
      if (key) dom.dispatchEvent(new KeyboardEvent(key.type, key))
    }
    if (!isAwaited) return sendDeferredKey()
    const stop = () => dom.removeEventListener('keydown', deferKey, { capture: true })
    function deferKey(event: KeyboardEvent) {
      if (deferredEvent.current) {
        stop()
        return sendDeferredKey()
      }
      if (!['Enter', 'Tab'].includes(event.key) || event.isComposing || event.ctrlKey || event.metaKey || event.shiftKey) return
      event.preventDefault()
      event.stopImmediatePropagation()
      deferredEvent.current = event
    }
    dom.addEventListener('keydown', deferKey, { capture: true })
    return stop
  }, [dom, isAwaited])
}

type OpenMenuProps = Omit<MentionsMenuProps, 'isActive' | 'isOpen' | 'isSearching'> & { participants: MentionParticipant[] }

function OpenMentionsMenu({ commands, view, search, onClose, participants, noMobileMention, style }: OpenMenuProps) {
  const [choice, setChoice] = useState({ search, index: 0 })
  const selected = choice.search === search ? Math.min(choice.index, participants.length - 1) : 0
  const setSelected = (index: number) => setChoice({ search, index })
  const menu = useRef<HTMLDivElement>(null)

  function choose({ id, display }: MentionParticipant) {
    commands.mention({ id, display })
    onClose()
  }

  const pressKey = useEffectEvent((event: KeyboardEvent) => {
    const key = event.ctrlKey ? { p: 'ArrowUp', n: 'ArrowDown' }[event.key] : event.key
    const actions: Record<string, () => void> = {
      Enter: () => choose(participants[selected]),
      Tab: () => choose(participants[selected]),
      ArrowUp: () => setSelected(Math.max(0, selected - 1)),
      ArrowDown: () => setSelected(Math.min(selected + 1, participants.length - 1)),
      Escape: onClose,
    }
    if (!key || !(key in actions) || event.isComposing) return
    event.preventDefault()
    actions[key]()
  })

  useEffect(() => {
    const { dom } = view
    dom.addEventListener('keydown', pressKey)
    return () => dom.removeEventListener('keydown', pressKey)
  }, [view])

  // The text keeps the focus, so these attributes tell screen readers which person is selected.
  const selectedId = optionId(participants[selected])
  useEffect(() => {
    const { dom } = view
    const attributes = { 'aria-autocomplete': 'list', 'aria-controls': MENU_ID, 'aria-activedescendant': selectedId }
    for (const [name, value] of Object.entries(attributes)) dom.setAttribute(name, value)
    return () => {
      for (const name of Object.keys(attributes)) dom.removeAttribute(name)
    }
  }, [view, selectedId])

  useLayoutEffect(() => keepPositioned(() => menu.current && positionMentions(menu.current, view, noMobileMention)))

  useEffect(() => {
    const list = menu.current
    const row = list?.children[selected] as HTMLElement | undefined
    if (list && row) list.scrollTop = row.offsetTop - (list.clientHeight - row.clientHeight) / 2
  }, [selected])

  const isNamesake = ({ display }: MentionParticipant) => participants.filter((person) => person.display === display).length > 1
  return createPortal(
    <div ref={menu} id={MENU_ID} role="listbox" aria-label="People" style={style}>
      {participants.map((person, index) => (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the text keeps the focus and handles the keys
        <div
          key={person.key}
          id={optionId(person)}
          role="option"
          tabIndex={-1}
          aria-selected={index === selected}
          className={index === selected ? 'mention-suggestion-user-container active' : 'mention-suggestion-user-container'}
          // Keeps the focus in the text, so that a phone's keyboard stays open.
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => choose(person)}
        >
          <Avatar name={person.display} picture={person.userThumb} size={28} />
          <span>
            {person.display}
            {isNamesake(person) && <small>{person.detail}</small>}
          </span>
        </div>
      ))}
    </div>,
    document.body,
  )
}
