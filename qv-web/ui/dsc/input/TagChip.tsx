import type { MouseEvent } from 'react'
import './TagChip.css'

interface TagChipProps<Tag> {
  tag: Tag
  handleClick?(tag: Tag): void
  activeFilter?: boolean
  classes?: string
}

export function TagChip<Tag extends { label?: string | null }>({ tag, handleClick, activeFilter, classes }: TagChipProps<Tag>) {
  const className = activeFilter ? 'tag-item tag-active-filter' : (classes ?? 'tag-item')
  const text = activeFilter ? tag.label : `# ${tag.label}`
  if (!handleClick) return <span className={className}>{text}</span>

  function choose(event: MouseEvent) {
    event.preventDefault()
    handleClick!(tag)
  }
  return (
    <button type="button" className={className} onClick={choose}>
      {text}
    </button>
  )
}
