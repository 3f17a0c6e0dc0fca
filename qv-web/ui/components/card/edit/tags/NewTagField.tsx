import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../../dsc/button/IconButton'
import { HashIcon, PlusIcon } from '../../../../dsc/icons'
import { TextField } from '../../../../dsc/input/TextField'
import type { useNewTag } from './useNewTag'

type NewTagFieldProps = Pick<ReturnType<typeof useNewTag>, 'label' | 'changeLabel' | 'create' | 'isCreating'> & { onBlur?(): void }

export function NewTagField({ label, changeLabel, create, isCreating, onBlur }: NewTagFieldProps) {
  const { t } = useTranslation()
  return (
    <form onSubmit={create}>
      <TextField
        autoComplete="off"
        maxLength={256}
        placeholder="Create New Tag..."
        value={label}
        onChange={changeLabel}
        onBlur={onBlur}
        icon={<HashIcon size={18} />}
        button={
          <IconButton type="submit" variant="secondary" label={t('common:global.verbs.create', 'Create')} loading={isCreating}>
            <PlusIcon />
          </IconButton>
        }
      />
    </form>
  )
}
