import type { GetEventGroupQuery } from 'qv-core/graphql/user/generated/queries'

export type SellingGroup = NonNullable<GetEventGroupQuery['groupById']>
