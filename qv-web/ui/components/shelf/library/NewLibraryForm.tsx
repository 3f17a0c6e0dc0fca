import type { DocumentNode } from 'graphql'
import { useAttachedLibraryMutation, useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { MembershipStyle, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useConfirmBeforeClosing, useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { CARD_LIBRARY } from '../../card/cardTypes'
import type { CardEditState } from '../../card/edit/cardEditState'
import { EditFields } from '../../editing/EditFields'
import { EditFrame } from '../../editing/EditFrame'
import { FormDraft, useDraftState } from '../../editing/FormDraft'
import { CardValuesProvider, getCardValues } from '../../editing/useCardValues'
import { useAction } from '../../generic/useAction'
import { LIBRARY_INFO } from './libraryInfo'

interface NewLibraryFormProps {
  /** The page's query, refetched after the library was created. */
  activeQuery?: { query: DocumentNode }
  close(): void
}

export const NewLibraryForm = (props: NewLibraryFormProps) => (
  <FormDraft type="library" draftKey="libraries">
    <LibraryForm {...props} />
  </FormDraft>
)

function LibraryForm({ activeQuery, close }: NewLibraryFormProps) {
  const { t } = useTranslation()
  const [state, setState] = useDraftState<CardEditState>('library', {})
  const isUploading = useIsUploading()
  const [save, { isRunning, error }] = useCreateLibrary(state, { activeQuery, close })
  const leave = useConfirmBeforeClosing(
    Object.values(state).some(Boolean)
      ? t('common:imports.qvWeb.ui.components.library.confirm_close', 'Close without creating the library?')
      : undefined,
  )
  return (
    <CardValuesProvider value={getCardValues({ type: CARD_LIBRARY, state, setState })}>
      <div className="edit-screen edit-page">
        <h2 className="out-of-sight">{t('common:imports.qvWeb.ui.pages.admin.adminPageBody.create_new_library', 'New library')}</h2>
        <EditFrame
          handleClose={leave ?? close}
          handleSubmit={save}
          disableSubmit={!state.title?.trim()}
          isSaving={isRunning || isUploading}
          error={error}
        >
          <EditFields fields={LIBRARY_INFO} />
        </EditFrame>
      </div>
    </CardValuesProvider>
  )
}

/** The server creates a library from little more than its name. A second mutation saves the other fields. */
function useCreateLibrary(state: CardEditState, { activeQuery, close }: NewLibraryFormProps) {
  const [attachLibrary] = useAttachedLibraryMutation()
  const [updateCard] = useUpdateCardMutation({ refetchQueries: activeQuery && [activeQuery.query] })
  // If only the second mutation failed, the next attempt continues with the existing library.
  const [createdId, setCreatedId] = useState<string>()

  async function create() {
    const defaults = { protectionLevel: ViewPermission.Public, memberStyle: MembershipStyle.Follow }
    const { data } = await attachLibrary({ variables: { title: state.title ?? '', ...defaults } })
    setCreatedId(data?.attachedLibrary?._id)
    return data?.attachedLibrary?._id
  }
  return useAction(
    async () => {
      const { title, body, description, mediaThumb, mediaIcon, mediaLogoLight, mediaLogoDark, mediaFavicon, mediaWebclip } = state
      const pictures = { mediaThumb, mediaIcon, mediaLogoLight, mediaLogoDark, mediaFavicon, mediaWebclip }
      const cardID = createdId ?? (await create())
      await updateCard({ variables: { cardID, title, body, description, ...pictures } })
      close()
    },
    { showsError: true },
  )
}
