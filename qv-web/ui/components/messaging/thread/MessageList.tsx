import { memo, useState } from 'react'
import { ListLoader } from '../../../dsc/feedback/ListLoader'
import { MessageChunk, type MessageRowsProps } from './MessageChunk'
import './MessageList.css'
import { splitIntoChunks } from './threadLayout'

interface MessageListProps extends MessageRowsProps {
  /** A ref for the element above the oldest message, if there are older ones to load. */
  setOldest?: (element: HTMLElement | null) => void
}

export const MessageList = memo(function MessageList({ entries, setOldest, ...shared }: MessageListProps) {
  const [chunkStarts] = useState(() => new Set<string>())
  const chunks = splitIntoChunks(entries, chunkStarts)
  return (
    <div className="message-list">
      {setOldest && (
        <div ref={setOldest} className="message-list-more">
          <ListLoader />
        </div>
      )}
      {chunks.map((chunk, index) => (
        <MessageChunk key={chunk[0].message._id} {...shared} entries={chunk} isNewest={index === chunks.length - 1} />
      ))}
    </div>
  )
})
