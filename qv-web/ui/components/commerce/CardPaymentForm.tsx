import { CardError, canTakeCards, loadPaymentClient, type TypedCard } from 'qv-core/services/payments/paymentClient'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { useAction } from '../generic/useAction'

interface CardPaymentFormProps {
  action: string
  /** Replaces the button's label while the payment is running. */
  runningLabel?: string
  /** If the card is declined, the reason is shown beside the fields and the form stays open. */
  submit(card: TypedCard): Promise<unknown>
  back: { label: string; onClick(): void }
  /** Shown between the fields and the buttons. */
  children?: ReactNode
}

/** A form for card details. What happens with the card is up to the caller. */
export function CardPaymentForm(props: CardPaymentFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  if (canTakeCards()) return <CardFields {...props} />
  return (
    <div className="card-form">
      <p role="alert" className="shop-error">
        {t('takes_no_cards', 'Nothing can be bought on this site yet.')}
      </p>
      <footer>
        <Button variant="secondary" onClick={props.back.onClick}>
          {props.back.label}
        </Button>
      </footer>
    </div>
  )
}

/** The fields are provided by the payment service, so that card numbers never reach our code. */
function CardFields({ action, runningLabel, submit, back, children }: CardPaymentFormProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const containers = { number: useRef<HTMLDivElement>(null), expiry: useRef<HTMLDivElement>(null), cvc: useRef<HTMLDivElement>(null) }
  const [card, setCard] = useState<TypedCard>()
  const [cardError, setCardError] = useState<string>()
  const [attempt, setAttempt] = useState(1)
  const [loadError, setLoadError] = useState<unknown>()

  // biome-ignore lint/correctness/useExhaustiveDependencies: the containers never change
  useEffect(() => {
    let fields: TypedCard | undefined
    let isMounted = true
    setLoadError(undefined)
    loadPaymentClient().then((client) => {
      if (!isMounted) return
      const { number, expiry, cvc } = containers
      fields = client.showCardFields({ number: number.current!, expiry: expiry.current!, cvc: cvc.current! }, setCardError)
      setCard(fields)
    }, setLoadError)
    return () => {
      isMounted = false
      fields?.remove()
    }
  }, [attempt])

  const [send, { isRunning, error }] = useAction(
    async () => {
      if (!card) return
      setCardError(undefined)
      try {
        await submit(card)
      } catch (error) {
        if (!(error instanceof CardError)) throw error
        setCardError(error.message)
      }
    },
    { showsError: true },
  )
  const message = cardError ?? error

  return (
    <form
      className="card-form"
      onSubmit={(event) => {
        event.preventDefault()
        send()
      }}
    >
      <fieldset disabled={isRunning}>
        <legend>{t('payment_method', 'Payment method')}</legend>
        {loadError ? <LoadFailure error={loadError} retry={() => setAttempt(attempt + 1)} /> : null}
        <div className="card-fields" hidden={Boolean(loadError)}>
          <div ref={containers.number} />
          <div ref={containers.expiry} />
          <div ref={containers.cvc} />
        </div>
        {message && (
          <p role="alert" className="shop-error">
            {message}
          </p>
        )}
      </fieldset>
      {children}
      <footer>
        <Button variant="secondary" disabled={isRunning} onClick={back.onClick}>
          {back.label}
        </Button>
        <Button type="submit" disabled={!card} loading={isRunning}>
          {isRunning ? (runningLabel ?? t('processing', 'Processing...')) : action}
        </Button>
      </footer>
    </form>
  )
}
