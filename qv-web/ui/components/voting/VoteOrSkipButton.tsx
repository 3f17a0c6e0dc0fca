import { ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { useMemo } from 'react'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { getGradientBackgroundStyle } from '../../dsc/image/gradientBackground'
import { ContentCardView, type ContentCardViewProps } from '../card/ContentCardView'
import { type PostList, useVoteQueue } from './useVoteQueue'
import { VoteOrSkipBanner, type VoteOrSkipBannerProps } from './VoteOrSkipBanner'
import './VoteOrSkipButton.css'

interface VoteOrSkipButtonProps
  extends PostList,
    VoteOrSkipBannerProps,
    Pick<ContentCardViewProps, 'chapterSettings' | 'voteSettings' | 'hideTopRightDropdown'> {
  backgroundImage?: string | null
}

/** Shows one post at a time, to vote on or skip. */
export default function VoteOrSkipButton(props: VoteOrSkipButtonProps) {
  const { chapterSettings, voteSettings, hideTopRightDropdown, backgroundImage } = props
  const { post, isFinished, skip } = useVoteQueue(props)
  // Hide the authors, so that people vote on the content alone.
  const settings = useMemo(() => ({ ...chapterSettings, displaySocialHeaders: false }), [chapterSettings])
  return (
    <section
      className={`qx-vote-or-skip-bg ${isFinished ? 'finished' : ''}`}
      style={getGradientBackgroundStyle(backgroundImage || getDefaultCoverImage('T'), 0.6, 0.1)}
    >
      {isFinished && <VoteOrSkipBanner {...props} />}
      {!isFinished && !post && <LoadingIndicator count={1} />}
      {post && (
        <ContentCardView
          key={post._id}
          card={post}
          chapterSettings={settings}
          voteSettings={voteSettings}
          viewType={ViewType.Fullview}
          voteBooth
          hideTags
          hideTopRightDropdown={hideTopRightDropdown}
          voteOrNextFunction={() => skip(post._id)}
        />
      )}
    </section>
  )
}
