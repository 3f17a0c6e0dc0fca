import { useMd } from 'qv-core/utilities/useMd'

/** Turns a stored text into what it says. */
export const usePlainText = () => useMd().toPlainText
