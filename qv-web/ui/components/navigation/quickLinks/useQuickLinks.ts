import { type CurrentUser, useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateUserSideMenuMutation } from 'qv-core/graphql/user/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useLoadingModal } from '../../generic/useLoadingModal'
import { editHomeLink, editQuickLinks, type LinkableRecord, type QuickLinks, toAlias, toQuickLinksInput } from './quickLinkEdits'

export type StoredAlias = NonNullable<NonNullable<NonNullable<CurrentUser['sideMenu']>['quickLinks']>[number]['aliases']>[number]

/** The current user's quick links in the side menu. With `isHome` edits apply to the pinned link, otherwise to the others. */
export function useQuickLinks(isHome = false) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.slideMenu' })
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const [updateSideMenu] = useUpdateUserSideMenuMutation()
  const showWhile = useLoadingModal()

  function getLinks(): QuickLinks<StoredAlias> {
    const aliasesOf = (tag: string) => currentUser?.sideMenu?.quickLinks?.find(({ tags }) => tags?.[0] === tag)?.aliases
    return { homeLink: aliasesOf('home')?.[0], quickLinks: aliasesOf('links') }
  }

  const save = (message: string, edit: (links: QuickLinks) => QuickLinks) =>
    showWhile({
      message,
      failure: t('quick_links_not_saved', 'Your links could not be saved. Please try again.'),
      async run() {
        await updateSideMenu({ variables: { input: { quickLinks: toQuickLinksInput(edit(getLinks())) } } })
        await refetchCurrentUser()
      },
    })

  const adding = t('adding_quick_link', 'Adding the link')
  const replacing = t('replacing_quick_link', 'Replacing the link')
  const removing = t('removing_quick_link', 'Removing the link')
  const moving = t('moving_quick_link', 'Moving the link')

  return {
    getLinks,
    addResult(record: LinkableRecord) {
      const alias = toAlias(record)
      if (alias) save(adding, isHome ? editHomeLink.put(alias) : editQuickLinks.add(alias))
    },
    replaceQuickLink(record: LinkableRecord, index?: number) {
      const alias = toAlias(record)
      if (alias && isHome) save(replacing, editHomeLink.put(alias))
      else if (alias && index !== undefined) save(replacing, editQuickLinks.replace(alias, index))
    },
    removeQuickLink(index?: number) {
      if (isHome) save(removing, editHomeLink.remove)
      else if (index !== undefined) save(removing, editQuickLinks.remove(index))
    },
    toggleHome(index?: number) {
      if (isHome) save(moving, editHomeLink.unpin)
      else if (index !== undefined) save(moving, editQuickLinks.pin(index))
    },
  }
}
