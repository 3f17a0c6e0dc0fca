import { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { RadioTags } from '../../dsc/input/RadioTags'
import { TextField } from '../../dsc/input/TextField'
import { Toggle } from '../../dsc/input/Toggle'
import { AdvancedSettingsContainer } from '../editing/AdvancedSettingsContainer'
import { CountrySelect } from '../generic/countries'
import type { StepProps } from './PledgeForm'

const MAX_DESCRIPTION_LENGTH = 500

export function PledgeDetailsStep({ answers, change, next }: StepProps & { next(): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.content.pledge' })
  const { t: common } = useTranslation()
  const [showErr, setShowErr] = useState(false)
  const { title, description, country, displayInNewsfeed, protectionLevel } = answers
  const isMissing = { title: !title.trim(), description: !description.trim() }
  function proceed() {
    setShowErr(true)
    if (!isMissing.title && !isMissing.description) next()
  }
  return (
    <>
      <p>Fields marked * are required </p>
      <TextField
        label="Title *"
        error={showErr && isMissing.title && 'Title is required'}
        required
        value={title}
        onChange={(text) => change({ title: text })}
        placeholder={t('title', 'What is it called?')}
      />
      <TextField
        label="Description *"
        error={showErr && isMissing.description && 'Description is required'}
        rows={3}
        required
        maxLength={MAX_DESCRIPTION_LENGTH}
        value={description}
        onChange={(text) => change({ description: text })}
        placeholder={t('desc', 'What is it for?')}
      />
      {country !== undefined && (
        <CountrySelect
          id="country"
          name="country"
          label="Select Country"
          value={country}
          handleChange={({ target }) => change({ country: target.value })}
        />
      )}
      <AdvancedSettingsContainer>
        <label className="pledge-form-switch">
          Display in Newsfeed
          <Toggle value={displayInNewsfeed} onChange={(isShown) => change({ displayInNewsfeed: isShown })} />
        </label>
      </AdvancedSettingsContainer>
      {protectionLevel && (
        <div>
          <p className="field-label">{t('visibility', 'Who can see it?')} *</p>
          <p className="field-hint">{t('toggle_desc', 'A private pledge is for the group; a public one is for everybody.')}</p>
          <div className="pledge-form-options">
            <RadioTags
              target="protectionLevel"
              selected={protectionLevel}
              options={[
                { value: ViewPermission.Private, text: common('common:global.adjectives.private', 'Private') },
                { value: ViewPermission.Public, text: common('common:global.adjectives.public', 'Public') },
              ]}
              handleRadio={(_, level) => change({ protectionLevel: level })}
            />
          </div>
        </div>
      )}
      <div className="pledge-form-end">
        <span />
        <Button onClick={proceed}>{common('common:global.next', 'Next')}</Button>
      </div>
    </>
  )
}
