import { randomId } from 'qv-core/utilities/randomId'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { PlusIcon, TrashIcon } from '../../../dsc/icons'
import { TextField } from '../../../dsc/input/TextField'
import { EditorNote, EditorPanel } from './EditorPanel'
import { isTierReady, type SponsorsDraft, type SponsorTier } from './eventGroupDraft'
import { NameField } from './NameField'

interface SponsorTiersEditorProps {
  initialState: SponsorsDraft
  save(state: SponsorsDraft): void
  close(): void
}

const newTier = (order: number): SponsorTier => ({ id: randomId(), name: '', order })

/** Tiers such as gold and silver. The sponsors of a removed tier move to another one. */
export function SponsorTiersEditor({ initialState, save, close }: SponsorTiersEditorProps) {
  const { t } = useTranslation()
  const [state, setState] = useState(() => (initialState.tiers.length > 0 ? initialState : { ...initialState, tiers: [newTier(1)] }))
  const [tierToRemove, setTierToRemove] = useState<string>()
  const [showsErrors, setShowsErrors] = useState(false)
  const { tiers, sponsors } = state
  const change = (tier: SponsorTier) => setState({ ...state, tiers: tiers.map((each) => (each.id === tier.id ? tier : each)) })

  function remove(id: string, replacement?: string) {
    if (!replacement && sponsors.some(({ tier }) => tier === id)) return setTierToRemove(id)
    setTierToRemove(undefined)
    setState({
      ...state,
      tiers: tiers.filter((tier) => tier.id !== id),
      sponsors: sponsors.map((sponsor) => (replacement && sponsor.tier === id ? { ...sponsor, tier: replacement } : sponsor)),
    })
  }
  return (
    <EditorPanel
      title={t('common:sponsor_tiers', 'Sponsor Tiers')}
      canSave={tiers.every(isTierReady)}
      save={() => save(state)}
      showProblems={() => setShowsErrors(true)}
      close={close}
    >
      <EditorNote />
      {tiers.map((tier) => (
        <div key={tier.id}>
          {showsErrors && !isTierReady(tier) && (
            <p role="alert" className="event-form-fault">
              {t('common:please_fill_out_the_required_fields', 'Please fill out the required fields.')}
            </p>
          )}
          <div className="event-form-row event-form-tier">
            <TextField
              type="number"
              label={t('common:order', 'Order')}
              min={1}
              max={99}
              value={Number.isNaN(tier.order) ? '' : tier.order}
              onChange={(order) => change({ ...tier, order: Number.parseInt(order, 10) })}
            />
            <NameField
              label={t('common:eventGroupForm.tier_name', 'Tier Name')}
              value={tier.name}
              onChange={(name) => change({ ...tier, name })}
            />
            <IconButton label={t('common:global.verbs.delete', 'Delete')} onClick={() => remove(tier.id)}>
              <TrashIcon />
            </IconButton>
          </div>
          {tierToRemove === tier.id && (
            <p role="alert">
              {tiers.length > 1
                ? t('common:eventGroupForm.move_sponsors', 'It has sponsors. Which tier should they move to?')
                : t('common:eventGroupForm.no_other_tier', 'It has sponsors. Add another tier for them first.')}{' '}
              {tiers
                .filter(({ id }) => id !== tier.id)
                .map(({ id, name }) => (
                  <Button key={id} variant="secondary" size="small" onClick={() => remove(tier.id, id)}>
                    {name}
                  </Button>
                ))}
            </p>
          )}
        </div>
      ))}
      <Button
        variant="secondary"
        icon={<PlusIcon size={18} />}
        onClick={() => {
          setShowsErrors(false)
          setState({ ...state, tiers: [...tiers, newTier(tiers.length + 1)] })
        }}
      >
        {t('common:new_tier', 'New Tier')}
      </Button>
    </EditorPanel>
  )
}
