import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { useDebouncedState } from 'qv-core/utilities/timers'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon, MailIcon, PlusIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { Row, RowButton } from '../../../dsc/list/Row'
import '../../../dsc/style/tabStrip.css'
import { useSearchNetwork } from '../../social/useSearchNetwork'

interface Person {
  _id: string
  profile?: { full_name?: string | null; picture?: string | null } | null
}
const avatarOf = ({ profile }: Person) => ({ name: profile?.full_name, picture: profile?.picture })

export type Attendee = { user: Person } | { email: string }

interface AttendeeInputProps {
  attendee?: Attendee
  onChange(attendee: Attendee | undefined): void
}

/** Finds a person, or takes an e-mail address. */
export function AttendeeInput({ attendee, onChange }: AttendeeInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [way, setWay] = useState<'user' | 'email'>('user')
  if (attendee) {
    return (
      <Row
        avatar={'user' in attendee ? avatarOf(attendee.user) : undefined}
        picture={<MailIcon />}
        end={
          <IconButton label={t('remove', 'Remove')} onClick={() => onChange(undefined)}>
            <CloseIcon />
          </IconButton>
        }
      >
        <strong dir="auto">{'user' in attendee ? attendee.user.profile?.full_name : attendee.email}</strong>
      </Row>
    )
  }
  return (
    <>
      <div className="shop-row">
        <span>{t('send_to', 'Send To:')}</span>
        <div className="tab-strip">
          <button type="button" aria-pressed={way === 'user'} onClick={() => setWay('user')}>
            {t('user', 'User')}
          </button>
          <button type="button" aria-pressed={way === 'email'} onClick={() => setWay('email')}>
            {t('email', 'Email')}
          </button>
        </div>
      </div>
      {way === 'user' ? (
        <UserSearchInput onChoose={(user) => onChange({ user })} />
      ) : (
        <EmailEntryInput onEnter={(email) => onChange({ email })} />
      )}
    </>
  )
}

function UserSearchInput({ onChoose }: { onChoose(person: Person): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [text, searched, setText] = useDebouncedState('')
  const { foundUsers, searchNetworkLoading } = useSearchNetwork(searched.trim())
  const people = foundUsers?.filter((person) => person !== null) ?? []
  return (
    <div className="attendee-search">
      <TextField type="search" placeholder={t('find_people', 'Find people')} maxLength={256} value={text} onChange={setText} />
      {text.trim() && people.length > 0 && (
        <ul>
          {people.map((person) => (
            <Row key={person._id} element="li" avatar={avatarOf(person)} end={<PlusIcon size={18} />}>
              <RowButton onClick={() => onChoose(person)}>{person.profile?.full_name}</RowButton>
            </Row>
          ))}
        </ul>
      )}
      {text && text === searched && !searchNetworkLoading && people.length === 0 && (
        <p className="shop-notice">{t('no_users_found', 'No users found')}</p>
      )}
    </div>
  )
}

function EmailEntryInput({ onEnter }: { onEnter(email: string): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [email, setEmail] = useState('')
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        onEnter(email.trim())
      }}
    >
      <TextField
        type="email"
        placeholder={t('enter_email', 'Enter Email')}
        maxLength={256}
        value={email}
        onChange={setEmail}
        button={
          <IconButton type="submit" variant="secondary" disabled={!EMAIL_REGEX.test(email.trim().toLowerCase())} label={t('add', 'Add')}>
            <PlusIcon />
          </IconButton>
        }
      />
    </form>
  )
}
