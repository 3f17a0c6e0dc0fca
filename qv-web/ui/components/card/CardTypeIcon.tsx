import { DocumentIcon } from '../../dsc/icons'
import { getCardKind } from './cardKinds'

export function CardTypeIcon({ type, size = 14 }: { type: string | null | undefined; size?: number }) {
  const { icon: TypeIcon = DocumentIcon } = getCardKind({ type })
  return <TypeIcon size={size} />
}
