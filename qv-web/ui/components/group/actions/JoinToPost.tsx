import { useCurrentUser } from 'qv-core/client/currentUser'
import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import { useGroupByIdQuery } from 'qv-core/graphql/user/generated/queries'
import { Button, ButtonLink } from '../../../dsc/button/Button'
import { useAuthLink } from '../../account/useAuthLink'
import { type Group, isEventGroup, isMemberOrAdmin } from '../group'
import { useGroupText } from '../groupText'
import './JoinToPost.css'
import { useGroupActions } from './useGroupActions'

/** Shown to non-members in place of the post box. */
export default function JoinToPost({ groupId }: { groupId: string }) {
  const { data } = useGroupByIdQuery({ variables: { _id: groupId } })
  const group = data?.groupById
  return group && !isMemberOrAdmin(group) && !isEventGroup(group) ? <Invitation group={group} /> : null
}

function Invitation({ group }: { group: Group }) {
  const text = useGroupText(group)
  const { currentUser } = useCurrentUser()
  const authLink = useAuthLink()
  // Everything on the page depends on the membership, so refetch all its queries.
  const { primaryActionAvailable, takeGroupActionForUser, loading } = useGroupActions({ group, refetchQueries: 'active' })
  const { label, action } = primaryActionAvailable
  const isWaiting = action === GroupAction.CancelRequestJoinGroup
  if (currentUser && !label) return null
  return (
    <section className="join-to-post">
      <p>
        {isWaiting
          ? text('post_when_member', 'You can write here as soon as your request is approved.')
          : text('join_to_post', 'Members of {{group}} write here.', { group: group.profile?.full_name })}
      </p>
      {currentUser ? (
        <Button disabled={isWaiting} loading={loading} onClick={() => takeGroupActionForUser(currentUser._id, action)}>
          {label}
        </Button>
      ) : (
        <ButtonLink to={authLink('/signup', { groupId: group._id })}>{text('join', 'Join')}</ButtonLink>
      )}
    </section>
  )
}
