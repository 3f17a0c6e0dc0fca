import { getBrandedConfig, getShareUrl } from 'qv-core/config/brandedConfig'
import type { TicketFragment } from 'qv-core/graphql/user/generated/fragments'
import { useGenerateTicketClaimLinkMutation } from 'qv-core/graphql/user/generated/mutations'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { use, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { CopyIcon } from '../../../dsc/icons'
import { useCopyToClipboard } from '../../../dsc/input/useCopyToClipboard'
import { useModal } from '../../../dsc/overlay/useModal'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { useAction } from '../../generic/useAction'
import { ShopFrame } from '../ShopFrame'
import { ShopItem } from '../ShopItem'
import { ShopToggle } from '../ShopToggle'
import { sellerOf } from '../seller'
import { type Attendee, AttendeeInput } from './AttendeeInput'
import './tickets.css'

type Ticket = Pick<TicketFragment, '_id' | 'transferToken' | 'product'>

/** Transfers each ticket to a user or an email address. */
export function TicketSharing({ tickets }: { tickets: Ticket[] }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const { closeAllModals } = useModal()
  const { showToast } = use(ToastContext)
  const [generateClaimLinks] = useGenerateTicketClaimLinkMutation()
  const [attendees, setAttendees] = useState<Record<string, Attendee | undefined>>({})
  const [errors, setErrors] = useState<Record<string, string>>({})

  /** The error message for an attendee who can't be identified. */
  function findError(attendee: Attendee | undefined) {
    if (attendee && 'name' in attendee) return t('choose_person', 'Choose somebody from the list, or clear the field.')
    if (attendee && 'email' in attendee && !EMAIL_REGEX.test(attendee.email.trim().toLowerCase()))
      return t('no_email', 'This is not an email address.')
  }

  const [share, { isRunning }] = useAction(async () => {
    const invalid = tickets.flatMap(({ _id }) => {
      const error = findError(attendees[_id])
      return error ? [[_id, error]] : []
    })
    setErrors(Object.fromEntries(invalid))
    if (invalid.length > 0) return
    const input = tickets.flatMap(({ _id, transferToken }) => {
      const attendee = attendees[_id]
      if (!attendee || 'name' in attendee) return []
      const to = 'user' in attendee ? { userId: attendee.user._id } : { email: attendee.email.trim() }
      return [{ productInstanceId: _id, transferToken: transferToken ?? '', ...to }]
    })
    const { data } = await generateClaimLinks({ variables: { input, host: window.location.host } })
    const rejected = data?.generateTicketClaimLink?.filter(({ status }) => status !== 'fulfilled') ?? []
    setErrors(Object.fromEntries(rejected.map(({ value, reason }) => [value, reason ?? 'Ticket has already been claimed!'])))
    if (rejected.length > 0) return
    closeAllModals()
    if (input.length > 0) showToast(t('offered', 'Sent. The recipients can claim their tickets now.'))
  })

  return (
    <ShopFrame
      title={t('transfer_tickets', 'Transfer Tickets')}
      intro={t('transfer_explanation', {
        defaultValue:
          'This event uses the {{site}} app for engagement during the event. All attendees need a ticket to gain access. Assign ticket holders for each ticket by username or email address.',
        site: getBrandedConfig().metaInfo?.title,
      })}
      footer={
        <>
          <p>{t('no_way_back', 'Once claimed, your tickets cannot be reassigned to a different account')}</p>
          <Button variant="secondary" onClick={closeAllModals}>
            {t('skip_for_now', 'Skip for Now')}
          </Button>
          <Button loading={isRunning} onClick={share}>
            {t('save_and_share', 'Save and Share')}
          </Button>
        </>
      }
    >
      {tickets.map((ticket, index) => (
        <TicketSharingItem
          key={ticket._id}
          ticket={ticket}
          position={tickets.length > 1 ? `${index + 1} of ${tickets.length}` : undefined}
          canKeep={index === 0}
          attendee={attendees[ticket._id]}
          onChange={(attendee) => setAttendees({ ...attendees, [ticket._id]: attendee })}
          error={errors[ticket._id]}
        />
      ))}
    </ShopFrame>
  )
}

interface TicketSharingItemProps {
  ticket: Ticket
  /** Such as "1 of 2". */
  position?: string
  canKeep: boolean
  attendee?: Attendee
  onChange(attendee: Attendee | undefined): void
  error?: string
}

function TicketSharingItem({ ticket, position, canKeep, attendee, onChange, error }: TicketSharingItemProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const copyToClipboard = useCopyToClipboard()
  const [isMine, setMine] = useState(false)
  const claimLink = getShareUrl(`/claim-ticket/${ticket._id}/${ticket.transferToken}`)
  return (
    <section className={`ticket-sharing ${error ? 'ticket-sharing-ticket-item-error' : ''}`.trimEnd()}>
      {error && (
        <p role="alert" className="shop-error">
          {error}
        </p>
      )}
      <ShopItem name={ticket.product?.name} seller={sellerOf(ticket.product)}>
        <small>
          {position && `${position} · `}ticket#{ticket._id}
        </small>
      </ShopItem>
      {canKeep && (
        <ShopToggle
          label={t('my_ticket', 'My Ticket')}
          value={isMine}
          onChange={(value) => {
            setMine(value)
            onChange(undefined)
          }}
        />
      )}
      {!isMine && <AttendeeInput attendee={attendee} onChange={onChange} />}
      {!isMine && !attendee && (
        <Button variant="quiet" size="small" icon={<CopyIcon size={18} />} onClick={() => copyToClipboard(claimLink)}>
          {t('copy_claim_link', 'Copy Claim Link')}
        </Button>
      )}
    </section>
  )
}
