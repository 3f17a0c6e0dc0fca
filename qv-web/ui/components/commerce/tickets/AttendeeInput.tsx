import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { useDebouncedState } from 'qv-core/utilities/timers'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon, MailIcon, PlusIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import '../../../dsc/style/tabStrip.css'
import { useSearchNetwork } from '../../social/useSearchNetwork'

interface Person {
  _id: string
  profile?: { full_name?: string | null; picture?: string | null } | null
}
/** Somebody who was chosen, an address, which counts as it is typed, or a name of which nothing has come yet. */
export type Attendee = { user: Person } | { email: string } | { name: string }

interface AttendeeInputProps {
  attendee?: Attendee
  onChange(attendee: Attendee | undefined): void
}

/** Finds a person, or takes an e-mail address. */
export function AttendeeInput({ attendee, onChange }: AttendeeInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [way, setWay] = useState<'user' | 'email'>('user')
  const [isEntered, setEntered] = useState(false)
  const email = attendee && 'email' in attendee ? attendee.email : ''
  function change(next: Attendee | undefined) {
    setEntered(false)
    onChange(next)
  }
  function changeWay(next: typeof way) {
    setWay(next)
    change(undefined)
  }
  if (attendee && ('user' in attendee || (isEntered && email))) {
    return (
      <div className="attendee">
        {'user' in attendee ? (
          <Avatar name={attendee.user.profile?.full_name} picture={attendee.user.profile?.picture} size={36} />
        ) : (
          <MailIcon />
        )}
        <strong dir="auto">{'user' in attendee ? attendee.user.profile?.full_name : email}</strong>
        <IconButton label={t('remove', 'Remove')} onClick={() => change(undefined)}>
          <CloseIcon />
        </IconButton>
      </div>
    )
  }
  return (
    <>
      <div className="shop-row">
        <span>{t('send_to', 'Send To:')}</span>
        <div className="tab-strip">
          <button type="button" aria-pressed={way === 'user'} onClick={() => changeWay('user')}>
            {t('user', 'User')}
          </button>
          <button type="button" aria-pressed={way === 'email'} onClick={() => changeWay('email')}>
            {t('email', 'Email')}
          </button>
        </div>
      </div>
      {way === 'user' ? (
        <UserSearchInput onType={(name) => change(name ? { name } : undefined)} onChoose={(user) => change({ user })} />
      ) : (
        <EmailEntryInput email={email} onType={(text) => change(text ? { email: text } : undefined)} onEnter={() => setEntered(true)} />
      )}
    </>
  )
}

interface AttendeeFieldProps {
  type: 'search' | 'email'
  label: string
  value: string
  onChange(text: string): void
}

const AttendeeField = ({ type, label, value, onChange }: AttendeeFieldProps) => (
  <input
    type={type}
    className="text-field"
    placeholder={label}
    aria-label={label}
    maxLength={256}
    value={value}
    onChange={({ target }) => onChange(target.value)}
  />
)

function UserSearchInput({ onType, onChoose }: { onType(name: string): void; onChoose(person: Person): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [text, searched, setText] = useDebouncedState('')
  const { foundUsers, searchNetworkLoading } = useSearchNetwork(searched.trim())
  function type(name: string) {
    setText(name)
    onType(name.trim())
  }
  const people = foundUsers?.filter((person) => person !== null) ?? []
  return (
    <div className="attendee-search">
      <AttendeeField type="search" label={t('find_people', 'Find people')} value={text} onChange={type} />
      {text.trim() && people.length > 0 && (
        <ul>
          {people.map((person) => (
            <li key={person._id}>
              <button type="button" className="attendee" onClick={() => onChoose(person)}>
                <Avatar name={person.profile?.full_name} picture={person.profile?.picture} size={36} />
                <strong dir="auto">{person.profile?.full_name}</strong>
                <PlusIcon size={18} />
              </button>
            </li>
          ))}
        </ul>
      )}
      {text && text === searched && !searchNetworkLoading && people.length === 0 && (
        <p className="shop-notice">{t('no_users_found', 'No users found')}</p>
      )}
    </div>
  )
}

interface EmailEntryInputProps {
  email: string
  onType(email: string): void
  onEnter(): void
}

function EmailEntryInput({ email, onType, onEnter }: EmailEntryInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  return (
    <form
      className="shop-code"
      onSubmit={(event) => {
        event.preventDefault()
        onEnter()
      }}
    >
      <AttendeeField type="email" label={t('enter_email', 'Enter Email')} value={email} onChange={onType} />
      <Button type="submit" variant="secondary" disabled={!EMAIL_REGEX.test(email.trim().toLowerCase())} aria-label={t('add', 'Add')}>
        <PlusIcon />
      </Button>
    </form>
  )
}
