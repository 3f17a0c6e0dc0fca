import type { EmbedDescriptor, EmbedProps } from 'editor/editorTypes'
import { VideoIcon } from '../icons'
import './YouTubeEmbed.css'

const VIDEO_URL = /(?:youtu\.be|youtube).*(?:v=|v\/|\/)([\w-]{11})$/i

export function YouTubeEmbed({ attrs, isSelected }: Pick<EmbedProps, 'attrs' | 'isSelected'>) {
  return (
    <div className={isSelected ? 'video-container ProseMirror-selectednode' : 'video-container'}>
      <iframe
        title="Youtube"
        width="560"
        height="315"
        src={`https://www.youtube.com/embed/${attrs.matches[1]}?modestbranding=1`}
        loading="lazy"
        allowFullScreen
      />
    </div>
  )
}

export const youTube: EmbedDescriptor = {
  title: 'YouTube',
  keywords: 'youtube video tube google',
  icon: () => <VideoIcon size={24} />,
  matcher: (href) => VIDEO_URL.exec(href),
  component: YouTubeEmbed,
}
