import { settleDisputes } from 'qv-core/client/editLink'
import { useEffect, useEffectEvent } from 'react'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { lazyScreen } from '../generic/lazyScreen'

const DisputedTexts = lazyScreen(() => import('./DisputedTexts'))

/** Whoever saves a paragraph that others have changed meanwhile is asked which version shall stay, whatever form it stands in. */
export function useDisputedTexts() {
  const { newModal } = useModal(CENTERED)
  const ask = useEffectEvent(
    (...[message, disputes]: Parameters<Parameters<typeof settleDisputes>[0]>) =>
      new Promise<string[] | undefined>((resolve) => {
        const question = newModal(
          <DisputedTexts
            {...{ message, disputes }}
            answer={(gone) => {
              resolve(gone)
              question.close()
            }}
          />,
          { hideButton: true, widen: true, addShadow: true, onClose: () => resolve(undefined) },
        )
      }),
  )
  useEffect(() => settleDisputes((message, disputes) => ask(message, disputes)), [])
}
