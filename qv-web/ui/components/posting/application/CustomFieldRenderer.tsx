import { decode } from 'qv-core/config/urls'
import type { CustomFieldType } from 'qv-core/graphql/generated/schemaTypes'
import { ACCEPTED_DOCUMENT_TYPES, ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { ClipIcon, ImageIcon, UploadIcon } from '../../../dsc/icons'
import { Field } from '../../../dsc/input/Field'
import { SelectField } from '../../../dsc/input/SelectField'
import { Slider } from '../../../dsc/input/Slider'
import { TextField } from '../../../dsc/input/TextField'
import { UrlField } from '../../../dsc/input/UrlField'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import { fieldKey } from '../../account/customStep/answers'
import './CustomFieldRenderer.css'
import { answerTo, asksForUrl, type FormAnswers, type FormQuestion, isSupported } from './formSteps'

interface FieldProps {
  question: FormQuestion
  label: string
  value: string
  onChange(value: string): void
}

function ShortField({ question, ...field }: FieldProps) {
  const props = { ...field, required: question.required ?? false, placeholder: question.placeholder ?? undefined }
  return asksForUrl(question) ? <UrlField {...props} /> : <TextField {...props} maxLength={256} autoComplete="off" />
}

const MAX_PARAGRAPH_LENGTH = 1000

const ParagraphField = ({ question, ...field }: FieldProps) => (
  <TextField
    {...field}
    rows={8}
    maxLength={MAX_PARAGRAPH_LENGTH}
    required={question.required ?? false}
    placeholder={question.placeholder ?? undefined}
    count={`${field.value.length}/${MAX_PARAGRAPH_LENGTH}`}
  />
)

function ChoiceField({ question, ...field }: FieldProps) {
  const { t } = useTranslation()
  return (
    <SelectField {...field}>
      <option value="">- {t('common:global.select', 'Select')} -</option>
      {question.options?.map((option) => (
        <option key={option}>{option}</option>
      ))}
    </SelectField>
  )
}

const NumberField = ({ label, value, onChange }: FieldProps) => (
  <Field label={label}>
    {({ id }) => (
      <Slider
        id={id}
        label={label}
        min={1}
        max={30}
        quantize
        value={Number(value)}
        displayValue={value}
        onChange={(number) => onChange(String(number))}
      />
    )}
  </Field>
)

/** The URL of an uploaded file ends with its name. */
const getFileName = (url: string) => decode(url.split('/').at(-1) ?? '')

function UploadField({ question, label, value, onChange }: FieldProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.posting.application' })
  const isImage = question.options?.includes('image')
  const { handleFileSelect, isLoading, error } = useFileUpload({
    fileType: isImage ? ACCEPTED_IMAGE_TYPES : ACCEPTED_DOCUMENT_TYPES,
    onUpload: (url) => url && onChange(url),
  })
  return (
    <Field label={label} error={error?.message}>
      {({ id }) => (
        <div className="upload-field">
          {isImage && value && <img src={value} alt={t('posting_image', 'Posting Image')} />}
          <Button
            id={id}
            variant="secondary"
            title={isImage ? t('set_image', 'Set an image for this posting') : undefined}
            loading={isLoading}
            icon={isImage ? <ImageIcon size={18} /> : <UploadIcon size={18} />}
            onClick={handleFileSelect}
          >
            {isLoading
              ? t('uploading', 'Uploading...')
              : isImage
                ? t('upload_thumbnail', 'Upload Image Thumbnail')
                : t('upload_resume', 'Upload resume/CV')}
          </Button>
          {!isImage && value && (
            <span role="status">
              {t('resume_attached', 'Resume attached')} <ClipIcon size={18} /> {getFileName(value)}
            </span>
          )}
        </div>
      )}
    </Field>
  )
}

const FIELDS: Partial<Record<CustomFieldType, ComponentType<FieldProps>>> = {
  shortanswer: ShortField,
  paragraph: ParagraphField,
  dropdown: ChoiceField,
  numberslider: NumberField,
  uploadFile: UploadField,
}

interface CustomFieldRendererProps {
  stepFields: readonly FormQuestion[]
  /** The answers by question key. */
  state: FormAnswers
  handleChange(key: string, value: string): void
}

/** The questions of a form that a card describes. */
export function CustomFieldRenderer({ stepFields, state, handleChange }: CustomFieldRendererProps) {
  return (
    <div className="custom-fields">
      {stepFields.filter(isSupported).map((question) => {
        const Answer = question.type && FIELDS[question.type]
        const key = fieldKey(question)
        return (
          Answer && (
            <Answer
              key={key}
              question={question}
              label={`${question.prompt ?? ''}${question.required ? ' *' : ''}`}
              value={answerTo(question, state)}
              onChange={(value) => handleChange(key, value)}
            />
          )
        )
      })}
    </div>
  )
}
