import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { HashIcon, PlusIcon } from '../../../../dsc/icons'
import '../../../../dsc/input/field.css'
import './NewTagField.css'
import type { useNewTag } from './useNewTag'

type NewTagFieldProps = Pick<ReturnType<typeof useNewTag>, 'label' | 'write' | 'create' | 'isCreating'> & { onBlur?(): void }

export function NewTagField({ label, write, create, isCreating, onBlur }: NewTagFieldProps) {
  const { t } = useTranslation()
  return (
    <form className="new-tag-field" onSubmit={create}>
      <HashIcon size={18} />
      <input
        className="text-field"
        autoComplete="off"
        maxLength={256}
        placeholder="Create New Tag..."
        aria-label="Create New Tag..."
        value={label}
        onChange={({ target }) => write(target.value)}
        onBlur={onBlur}
      />
      <IconButton type="submit" variant="secondary" label={t('common:global.verbs.create', 'Create')} loading={isCreating}>
        <PlusIcon />
      </IconButton>
    </form>
  )
}
