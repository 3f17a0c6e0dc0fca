import { randomId } from 'qv-core/utilities/randomId'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { PlusIcon } from '../../../dsc/icons'
import { getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { Row } from '../../../dsc/list/Row'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { FULL_SCREEN } from '../../../dsc/overlay/modalTypes'
import { useModal } from '../../../dsc/overlay/useModal'
import { useEntryEditor } from '../../editing/useEntryDraft'
import type { SponsorState, SponsorsDraft } from './eventGroupDraft'
import { SponsorModal } from './SponsorModal'

interface SponsorsSectionProps {
  state: SponsorsDraft
  change(next: (current: SponsorsDraft) => SponsorsDraft): void
}

export function SponsorsSection({ state, change }: SponsorsSectionProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { description, tiers, sponsors } = state
  const tierOf = (sponsor: SponsorState) => tiers.find(({ id }) => id === sponsor.tier)

  const edit = useEntryEditor<SponsorState>('sponsor', (entry) =>
    newModal(
      <SponsorModal entry={entry} sponsors={state} change={change} />,
      { hideButton: true, className: 'center-fixed-header-footer' },
      FULL_SCREEN,
    ),
  )
  const getMenu = (sponsor: SponsorState) => [
    { id: 'edit', title: t('common:global.verbs.edit', 'Edit'), iconKey: 'Edit', onClick: () => edit(sponsor) },
    {
      id: 'delete',
      title: t('common:global.verbs.delete', 'Delete'),
      iconKey: 'Delete',
      onClick: () => change((current) => ({ ...current, sponsors: current.sponsors.filter(({ id }) => id !== sponsor.id) })),
    },
  ]
  return (
    <>
      <h3>{t('common:sponsors_(optional)', 'Sponsors (Optional)')}</h3>
      <p className="event-form-note">
        {t('common:eventGroupForm.sponsors_description', 'Write a message to display above your sponsors.')}
      </p>
      <FilledTextField
        label={t('common:description', 'Description')}
        multiline
        value={description}
        onChange={(text) => change((current) => ({ ...current, description: text }))}
      />
      <h4>{t('common:sponsors', 'Sponsors')}</h4>
      <p className="event-form-note">{t('common:who_will_be_sponsoring_the_event', 'Who will be sponsoring the event?')}</p>
      {sponsors
        .toSorted((one, other) => (tierOf(one)?.order ?? 0) - (tierOf(other)?.order ?? 0))
        .map((sponsor) => (
          <Row
            key={sponsor.id}
            className="event-form-row"
            avatar={{ name: sponsor.name, picture: sponsor.logo || getDefaultThumbImage(sponsor.name), isPerson: false }}
            end={<DropdownMenu menuList={getMenu(sponsor)} />}
          >
            <strong dir="auto">{sponsor.name}</strong>
            <p>{tierOf(sponsor)?.name} Tier</p>
          </Row>
        ))}
      <Button
        variant="secondary"
        icon={<PlusIcon size={18} />}
        onClick={() => edit({ id: randomId(), name: '', link: '', logo: '', tier: '' })}
      >
        {t('common:new_sponsor', 'New Sponsor')}
      </Button>
    </>
  )
}
