import { GetChildrenAccounts } from 'qv-core/graphql/user/generated/queries'
import { usePagedList } from '../../generic/PagedList'

/** The heroes of a guardian, page by page, because a teacher may have several classes. */
export const useFamily = () =>
  usePagedList({ query: GetChildrenAccounts, variables: {}, getPage: ({ getChildrenAccounts }) => getChildrenAccounts })
