import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { ModalValueSelect } from '../../../dsc/select/ModalValueSelect'
import { ImageUpload } from '../../../dsc/upload/ImageUpload'
import type { ImageUploadState } from '../../../dsc/upload/imageUploadState'
import { type EntryDraft, useEntryDraft } from '../../editing/useEntryDraft'
import { EditorNote, EditorPanel } from './EditorPanel'
import { isSponsorReady, type SponsorState, type SponsorsDraft } from './eventGroupDraft'
import { NameField } from './NameField'
import { SponsorTiersEditor } from './SponsorTiersEditor'

const NO_LOGO = '/images/upload-image-placeholder.svg'

interface SponsorModalProps {
  entry: EntryDraft<SponsorState>
  sponsors: SponsorsDraft
  change(next: (current: SponsorsDraft) => SponsorsDraft): void
}

/** Edits a sponsor, and on a second page the tiers. */
export function SponsorModal({ entry, sponsors, change }: SponsorModalProps) {
  const { t } = useTranslation()
  const [state, setState] = useState(entry.draft.state)
  const [logo, setLogo] = useState<ImageUploadState>({ image: state.logo })
  // The props of an open modal don't change, so it keeps a copy that includes the tiers edited here.
  const [latest, setLatest] = useState(sponsors)
  const [isTierPage, setIsTierPage] = useState(false)
  const [showsErrors, setShowsErrors] = useState(false)
  const { tiers } = latest
  const sponsor = { ...state, logo: logo.loading ? '' : logo.image, tier: tiers.some(({ id }) => id === state.tier) ? state.tier : '' }
  useEntryDraft(entry, sponsor)

  const save = () =>
    change((current) => ({
      ...current,
      sponsors: current.sponsors.some(({ id }) => id === sponsor.id)
        ? current.sponsors.map((each) => (each.id === sponsor.id ? sponsor : each))
        : [...current.sponsors, sponsor],
    }))

  if (isTierPage) {
    return (
      <SponsorTiersEditor
        initialState={latest}
        save={(saved) => {
          setLatest(saved)
          const newTier = saved.sponsors.find(({ id }) => id === state.id)?.tier ?? ''
          setState({ ...state, tier: saved.tiers.some(({ id }) => id === state.tier) ? state.tier : newTier })
          change((current) => ({ ...current, tiers: saved.tiers, sponsors: saved.sponsors }))
        }}
        close={() => setIsTierPage(false)}
      />
    )
  }
  return (
    <EditorPanel
      title={t('common:sponsors', 'Sponsors')}
      canSave={isSponsorReady(sponsor)}
      save={save}
      showProblems={logo.loading ? undefined : () => setShowsErrors(true)}
    >
      <EditorNote />
      <NameField
        label={t('common:eventGroupForm.sponsor_name', 'Sponsor Name')}
        value={state.name}
        onChange={(name) => setState({ ...state, name })}
        error={showsErrors && !state.name.trim() ? t('common:eventGroupForm.sponsor_needs_name', 'Please enter a name') : undefined}
      />
      <FilledTextField
        label={t('common:eventGroupForm.sponsor_link', 'Sponsor Link')}
        value={state.link}
        onChange={(link) => setState({ ...state, link })}
      />
      <h4>{t('common:upload_sponsor_logo', 'Sponsor Logo')}*</h4>
      {showsErrors && !logo.image && (
        <p role="alert" className="event-form-fault">
          {t('common:please_upload_a_logo', 'Please upload a logo')}
        </p>
      )}
      <ImageUpload className="sponsor-logo-upload" loaderSize={100} state={{ ...logo, image: logo.image || NO_LOGO }} setState={setLogo} />
      <h4>{t('common:sponsor_tier', 'Sponsor Tier')}*</h4>
      {showsErrors && !sponsor.tier && (
        <p role="alert" className="event-form-fault">
          {t('common:please_select_or_create_a_tier', 'Please select or create a tier')}
        </p>
      )}
      <p className="event-form-note">
        {t('common:assign_a_tier_to_your_sponsor', 'Assign a tier to your Sponsor.')}{' '}
        {t('common:you_must_have_a_tier_assigned_to_your_sponsor', 'You must have a tier assigned to your Sponsor.')}
      </p>
      {tiers.length > 0 && (
        <ModalValueSelect
          prompt={t('common:eventGroupForm.select_tier', 'Select Tier...')}
          value={sponsor.tier}
          options={tiers.map(({ id, name }) => ({ value: id, display: name }))}
          onChange={(tier) => setState({ ...state, tier })}
        />
      )}
      <Button variant="secondary" onClick={() => setIsTierPage(true)}>
        {tiers.length > 0 ? t('common:eventGroupForm.edit_tiers', 'Edit Tiers') : t('common:add_tier', 'Add Tier')}
      </Button>
    </EditorPanel>
  )
}
