import type { CustomFieldType } from 'qv-core/graphql/generated/schemaTypes'
import { ACCEPTED_DOCUMENT_TYPES, ACCEPTED_IMAGE_TYPES } from 'qv-core/utilities/fileTypes'
import { type ComponentType, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { ClipIcon, ImageIcon, UploadIcon } from '../../../dsc/icons'
import '../../../dsc/input/field.css'
import { Slider } from '../../../dsc/input/Slider'
import { useFileUpload } from '../../../dsc/upload/useFileUpload'
import { fieldKey } from '../../account/customStep/answers'
import './CustomFieldRenderer.css'
import { answerTo, type FormAnswers, type FormQuestion, isAsked } from './formSteps'

interface FieldProps {
  id: string
  question: FormQuestion
  value: string
  onChange(value: string): void
}

const TextField = ({ id, question, value, onChange }: FieldProps) => (
  <input
    id={id}
    className="text-field"
    maxLength={256}
    autoComplete="off"
    required={question.required ?? false}
    placeholder={question.placeholder ?? undefined}
    value={value}
    onChange={({ target }) => onChange(target.value)}
  />
)

const LONGEST_PARAGRAPH = 1000

const ParagraphField = ({ id, question, value, onChange }: FieldProps) => (
  <>
    <textarea
      id={id}
      className="text-field paragraph-field"
      maxLength={LONGEST_PARAGRAPH}
      required={question.required ?? false}
      placeholder={question.placeholder ?? undefined}
      value={value}
      onChange={({ target }) => onChange(target.value)}
    />
    <div className="field-count">
      {value.length}/{LONGEST_PARAGRAPH}
    </div>
  </>
)

function ChoiceField({ id, question, value, onChange }: FieldProps) {
  const { t } = useTranslation()
  return (
    <select id={id} className="text-field" value={value} onChange={({ target }) => onChange(target.value)}>
      <option value="">- {t('common:global.select', 'Select')} -</option>
      {question.options?.map((option) => (
        <option key={option}>{option}</option>
      ))}
    </select>
  )
}

const NumberField = ({ id, value, onChange }: FieldProps) => (
  <Slider id={id} min={1} max={30} quantize value={Number(value)} displayValue={value} onChange={(number) => onChange(String(number))} />
)

function UploadField({ id, question, value, onChange }: FieldProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.posting.application' })
  const isImage = question.options?.includes('image')
  const { handleFileSelect, isLoading, error } = useFileUpload({
    fileType: isImage ? ACCEPTED_IMAGE_TYPES : ACCEPTED_DOCUMENT_TYPES,
    onUpload: (url) => url && onChange(url),
  })
  return (
    <div className="upload-field">
      {isImage && value && <img src={value} alt={t('posting_image', 'Posting Image')} />}
      <Button
        id={id}
        variant="secondary"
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
          <ClipIcon size={18} /> {t('resume_attached', 'Resume attached')}
        </span>
      )}
      {error && (
        <p role="alert" className="input-validation-msg">
          {error.message}
        </p>
      )}
    </div>
  )
}

const FIELDS: Partial<Record<CustomFieldType, ComponentType<FieldProps>>> = {
  shortanswer: TextField,
  paragraph: ParagraphField,
  dropdown: ChoiceField,
  numberslider: NumberField,
  uploadFile: UploadField,
}

interface CustomFieldRendererProps {
  stepFields: readonly FormQuestion[]
  /** The answers by the keys of their questions. */
  state: FormAnswers
  handleChange(key: string, value: string): void
}

/** The questions of a form that a card describes. */
export function CustomFieldRenderer({ stepFields, state, handleChange }: CustomFieldRendererProps) {
  const formId = useId()
  return (
    <div className="custom-fields">
      {stepFields.filter(isAsked).map((question) => {
        const Field = question.type && FIELDS[question.type]
        const key = fieldKey(question)
        const id = `${formId}-${key}`
        return (
          Field && (
            <div key={key}>
              <label className="field-label" htmlFor={id}>
                {question.prompt}
                {question.required && ' *'}
              </label>
              <Field id={id} question={question} value={answerTo(question, state)} onChange={(value) => handleChange(key, value)} />
            </div>
          )
        )
      })}
    </div>
  )
}
