import { GetChildrenAccounts } from 'qv-core/graphql/user/generated/queries'
import { usePagedList } from '../../generic/PagedList'

/** The heroes of a guardian. A teacher's come class by class, year by year. */
export const useFamily = () =>
  usePagedList({ query: GetChildrenAccounts, variables: {}, getPage: ({ getChildrenAccounts }) => getChildrenAccounts })
