import { useModal } from '../../dsc/overlay/useModal'
import { lazyScreen } from '../generic/lazyScreen'

const CreateFromTemplate = lazyScreen(() => import('./CreateFromTemplate'))

/** Asks whether a new book should be blank or use a template. */
export function useCreateBook({ url }: { url?: string | null }) {
  const { newModal } = useModal()
  return (title?: string) =>
    newModal(({ close }) => <CreateFromTemplate shelfUrl={url ?? ''} title={title} close={close} />, { className: 'no-min-height' })
}
