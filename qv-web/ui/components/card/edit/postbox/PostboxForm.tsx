import { ChannelList } from '../../../composer/forms/ChannelList'
import { LineInput } from '../../../editing/inputs'
import { useCardValues } from '../../../editing/useCardValues'

/** Selects the channels of a postbox and their prompts. */
export function PostboxForm() {
  const { aliases = [] } = useCardValues().state
  return (
    <>
      {aliases.length > 1 && <LineInput field="title" maxLength={256} placeholder={() => 'Prompt Title...'} />}
      <ChannelList isPostbox placeholder="Search Prompts" />
    </>
  )
}
