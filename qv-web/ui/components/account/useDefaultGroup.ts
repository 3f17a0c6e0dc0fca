import { getDefaultGroupCode } from 'qv-core/config/brandedConfig'
import { useGroupLookup } from './useGroupLookup'

/** The group that newcomers join without a code. One that only the configuration names, and nobody has made yet, counts as none. */
export function useDefaultGroup() {
  const code = getDefaultGroupCode()
  const { group, loading, error, refetch } = useGroupLookup({ shortCode: code })
  return { code: group ? code : undefined, loading, error, refetch }
}
