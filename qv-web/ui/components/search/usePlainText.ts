import { useMd } from 'qv-core/utilities/useMd'

export const usePlainText = () => useMd().toPlainText
