import { useTranslation } from 'react-i18next'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { ArrowRightIcon } from '../../dsc/icons'

export interface VoteOrSkipBannerProps {
  finishedText?: string | null
  /** The label of the link. */
  finishedSubtext?: string
  /** The URL of the link. By default, the link shows the chapter in its usual order. */
  finishLink?: string | null
  gotoDefaultChapterSort?(): void
}

/** Says that there is nothing left to vote on, and offers a link to continue. */
export function VoteOrSkipBanner({ finishedText, finishedSubtext, finishLink, gotoDefaultChapterSort }: VoteOrSkipBannerProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.generic.voteorskip.voteOrSkipButton' })
  const label = (
    <>
      {finishedSubtext ?? t('finished_voting_subtext', 'See all posts')}
      <ArrowRightIcon size={18} />
    </>
  )
  return (
    <div className="vote-or-skip-container">
      <p dir="auto">{finishedText ?? t('finished_voting_text', 'That was the last one. Thank you for voting!')}</p>
      {finishLink ? (
        <ButtonLink variant="secondary" to={finishLink}>
          {label}
        </ButtonLink>
      ) : (
        gotoDefaultChapterSort && (
          <Button variant="secondary" onClick={gotoDefaultChapterSort}>
            {label}
          </Button>
        )
      )}
    </div>
  )
}
