/** A fixed demonstration track, as cards don't store a URL for it. */
const PLAYER = 'https://w.soundcloud.com/player/?url=https%3A%2F%2Fapi.soundcloud.com%2Ftracks%2F293&color=%230066cc'

export default function EmbedItem() {
  return <iframe title="Audio" className="mc-media-item" src={PLAYER} width="100%" height="166" loading="lazy" style={{ border: 0 }} />
}
