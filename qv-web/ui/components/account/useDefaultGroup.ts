import { getDefaultGroupCode } from 'qv-core/config/brandedConfig'
import { useGroupLookup } from './useGroupLookup'

/** The group that new people join without a code. It is ignored if it is configured but doesn't exist yet. */
export function useDefaultGroup() {
  const code = getDefaultGroupCode()
  const { group, loading, error, refetch } = useGroupLookup({ shortCode: code })
  return { code: group ? code : undefined, loading, error, refetch }
}
