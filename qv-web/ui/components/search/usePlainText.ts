import { useMd } from 'qv-core/utilities/useMd'
import { textOfHtml } from '../messaging/threadPreview'

/** Turns a stored text into what it says. */
export function usePlainText() {
  const md = useMd()
  return (text: string | null | undefined) => (text ? textOfHtml(md.render(text)) : '')
}
