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

/** The future holder of a ticket: a selected user, a typed email address, or a typed name that isn't matched to a user yet. */
export type Attendee = { user: Person } | { email: string } | { name: string }

interface AttendeeInputProps {
  attendee?: Attendee
  onChange(attendee: Attendee | undefined): void
}

/** Selects a user or takes an email address. */
export function AttendeeInput({ attendee, onChange }: AttendeeInputProps) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [mode, setMode] = useState<'user' | 'email'>('user')
  const [isEntered, setEntered] = useState(false)
  const email = attendee && 'email' in attendee ? attendee.email : ''
  function change(next: Attendee | undefined) {
    setEntered(false)
    onChange(next)
  }
  function changeMode(next: typeof mode) {
    setMode(next)
    change(undefined)
  }
  if (attendee && ('user' in attendee || (isEntered && email))) {
    return (
      <Row
        avatar={'user' in attendee ? avatarOf(attendee.user) : undefined}
        picture={<MailIcon />}
        end={
          <IconButton label={t('remove', 'Remove')} onClick={() => change(undefined)}>
            <CloseIcon />
          </IconButton>
        }
      >
        <strong dir="auto">{'user' in attendee ? attendee.user.profile?.full_name : email}</strong>
      </Row>
    )
  }
  return (
    <>
      <div className="shop-row">
        <span>{t('send_to', 'Send To:')}</span>
        <div className="tab-strip">
          <button type="button" aria-pressed={mode === 'user'} onClick={() => changeMode('user')}>
            {t('user', 'User')}
          </button>
          <button type="button" aria-pressed={mode === 'email'} onClick={() => changeMode('email')}>
            {t('email', 'Email')}
          </button>
        </div>
      </div>
      {mode === 'user' ? (
        <UserSearchInput onType={(name) => change(name ? { name } : undefined)} onChoose={(user) => change({ user })} />
      ) : (
        <EmailEntryInput email={email} onType={(text) => change(text ? { email: text } : undefined)} onEnter={() => setEntered(true)} />
      )}
    </>
  )
}

function UserSearchInput({ onType, onChoose }: { onType(name: string): void; onChoose(person: Person): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  const [text, searchedText, setText] = useDebouncedState('')
  const { foundUsers, searchNetworkLoading } = useSearchNetwork(searchedText.trim())
  function type(name: string) {
    setText(name)
    onType(name.trim())
  }
  const people = foundUsers?.filter((person) => person !== null) ?? []
  return (
    <div className="attendee-search">
      <TextField type="search" placeholder={t('find_people', 'Find people')} maxLength={256} value={text} onChange={type} />
      {text.trim() && people.length > 0 && (
        <ul>
          {people.map((person) => (
            <Row key={person._id} element="li" avatar={avatarOf(person)} end={<PlusIcon size={18} />}>
              <RowButton onClick={() => onChoose(person)}>{person.profile?.full_name}</RowButton>
            </Row>
          ))}
        </ul>
      )}
      {text && text === searchedText && !searchNetworkLoading && people.length === 0 && (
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
      onSubmit={(event) => {
        event.preventDefault()
        onEnter()
      }}
    >
      <TextField
        type="email"
        placeholder={t('enter_email', 'Enter Email')}
        maxLength={256}
        value={email}
        onChange={onType}
        button={
          <IconButton type="submit" variant="secondary" disabled={!EMAIL_REGEX.test(email.trim().toLowerCase())} label={t('add', 'Add')}>
            <PlusIcon />
          </IconButton>
        }
      />
    </form>
  )
}
