import { saveEditsBy } from 'qv-core/client/editLink'
import { type AskAboutTexts, createEditSaver } from 'qv-core/client/savingEdits'
import { useEffect, useEffectEvent } from 'react'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { lazyScreen } from '../generic/lazyScreen'

const DisputedTexts = lazyScreen(() => import('./DisputedTexts'))

/** Whoever saves a paragraph that others have changed meanwhile is asked which version shall stay, whatever form it stands in. */
export function useDisputedTexts() {
  const { newModal } = useModal(CENTERED)
  const ask = useEffectEvent<AskAboutTexts>(
    (message, disputes) =>
      new Promise((resolve) => {
        const question = newModal(<DisputedTexts {...{ message, disputes }} answer={answer} />, {
          hideButton: true,
          widen: true,
          addShadow: true,
          onClose: () => resolve(undefined),
        })
        function answer(gone?: string[]) {
          resolve(gone)
          question.close()
        }
      }),
  )
  useEffect(() => saveEditsBy(createEditSaver((...texts) => ask(...texts))), [])
}
