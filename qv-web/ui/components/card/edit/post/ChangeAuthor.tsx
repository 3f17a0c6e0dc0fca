import { useCreateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../../dsc/button/Button'
import { IconButton } from '../../../../dsc/button/IconButton'
import { CloseIcon, ImageIcon } from '../../../../dsc/icons'
import { Avatar } from '../../../../dsc/image/Avatar'
import { CountedTextInput } from '../../../../dsc/input/CountedTextInput'
import { TextField } from '../../../../dsc/input/TextField'
import type { SearchSource } from '../../../../dsc/select/describeSearchSource'
import { SearchListItem } from '../../../../dsc/select/SearchListItem'
import '../../../../dsc/style/tabStrip.css'
import { useIsUploading } from '../../../../dsc/overlay/useCloseGuard'
import { FileUploader } from '../../../../dsc/upload/FileUploader'
import { getErrorMessage } from '../../../generic/useErrorToast'
import { useSearchNetwork } from '../../../social/useSearchNetwork'
import './ChangeAuthor.css'

type Author = Pick<SearchSource, '_id' | 'profile'>

interface ChangeAuthorProps {
  author?: Author | null
  select(author: Author): void
  save(): void
  close(): void
}

/** Selects another author, or creates an account for one. */
export function ChangeAuthor({ author, select, save, close }: ChangeAuthorProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.changeAuthor' })
  const { t: translate } = useTranslation()
  const [isNew, setIsNew] = useState(false)
  const { full_name: name, picture } = author?.profile ?? {}
  return (
    <section className="change-author">
      <header>
        <h2>{t('change_author_title', 'Change Author')}</h2>
        <IconButton label={translate('common:close', 'Close')} onClick={close}>
          <CloseIcon />
        </IconButton>
      </header>
      <p>{t('change_author_desc', 'Choose who is named as the author.')}</p>
      <div className="author-input">
        <Avatar name={name} picture={picture} />
        <span>Selected Author: {name}</span>
      </div>
      <div role="tablist" className="tab-strip">
        <button type="button" role="tab" aria-selected={!isNew} onClick={() => setIsNew(false)}>
          {t('existing_users', 'Existing users')}
        </button>
        <button type="button" role="tab" aria-selected={isNew} onClick={() => setIsNew(true)}>
          {t('add_new_user', 'Add a new user')}
        </button>
      </div>
      {isNew ? <CreateAuthorForm afterSubmit={select} /> : <AuthorSearch handleClick={select} />}
      <Button className="author-save-button" onClick={save}>
        {t('save_author', 'Save author')}
      </Button>
    </section>
  )
}

function AuthorSearch({ handleClick }: { handleClick(author: Author): void }) {
  // Searching for a space lists all users, while an empty search is skipped.
  const [text, setText] = useState(' ')
  const { foundUsers = [] } = useSearchNetwork(text)
  return (
    <>
      <TextField type="search" maxLength={256} placeholder="Search user by name..." value={text.trimStart()} onChange={setText} />
      <div className="author-search-results">
        {foundUsers?.map((user) => user && <SearchListItem key={user._id} source={user} handleItem={handleClick} />)}
      </div>
    </>
  )
}

const isName = (text: string) => text.length > 6
const isEmail = (text: string) => EMAIL_REGEX.test(text)

function CreateAuthorForm({ afterSubmit }: { afterSubmit(author: Author): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.updateCard.changeAuthor' })
  const isUploading = useIsUploading()
  const [createUser, { loading, error, reset }] = useCreateUserMutation({ fetchPolicy: 'no-cache' })
  const [{ name, email, picture }, setState] = useState({ name: '', email: '', picture: '' })
  const change = (changes: Partial<Record<'name' | 'email' | 'picture', string>>) => {
    if (error) reset()
    setState((previous) => ({ ...previous, ...changes }))
  }
  const isValid = isName(name) && isEmail(email)

  async function create(event: FormEvent) {
    event.preventDefault()
    if (!isValid || loading) return
    const [firstName, ...lastNames] = name.trim().split(/\s+/)
    const input = {
      username: name,
      email: email.toLowerCase(),
      profile: { vs: '1.0.0', firstName, lastName: lastNames.join(' '), picture: picture || undefined },
      membership: {},
    }
    try {
      const { data } = await createUser({ variables: { input } })
      const user = data?.createUser
      if (!user?._id) return
      afterSubmit({ _id: user._id, profile: { picture: user.picture || picture, full_name: name } })
      setState({ name: '', email: '', picture: '' })
    } catch {
      // The error is shown below, and the input is kept.
    }
  }

  return (
    <form onSubmit={create}>
      <FileUploader
        target="picture"
        handleUpdateState={change}
        render={({ handleFileSelect, isUploading }) => (
          <Button variant="secondary" size="small" icon={<ImageIcon size={18} />} loading={isUploading} onClick={handleFileSelect}>
            {picture ? t('other_picture', 'Another picture') : t('add_picture', 'Add a picture')}
          </Button>
        )}
      />
      <CountedTextInput
        value={name}
        placeHolder="Enter name"
        autoComplete="off"
        maxLength={100}
        showCount
        maxCharacter={100}
        validateFunc={isName}
        validateMsg="Name must be greater than 6 characters"
        handleChange={({ target }) => change({ name: target.value })}
      />
      <CountedTextInput
        type="email"
        value={email}
        placeHolder="Enter email"
        autoComplete="off"
        maxLength={100}
        validateFunc={isEmail}
        validateMsg="Invalid Email"
        handleChange={({ target }) => change({ email: target.value })}
      />
      {error && (
        <p className="input-validation-msg" role="alert">
          {getErrorMessage(error)}
        </p>
      )}
      <Button type="submit" variant="secondary" disabled={!isValid} loading={loading || isUploading}>
        {t('create_author', 'Create author')}
      </Button>
    </form>
  )
}
