import './RadioTags.css'

interface RadioTagsProps<Value> {
  target: string
  options: { value: Value; text: string; iconClass?: string; selectedClass?: string }[]
  selected?: Value
  handleRadio(target: string, value: Value): void
}

export function RadioTags<Value>({ target, options, selected, handleRadio }: RadioTagsProps<Value>) {
  return options.map(({ value, text, iconClass = '', selectedClass = 'selected' }) => (
    <div key={text} className="flex-item">
      <button
        type="button"
        aria-pressed={value === selected}
        className={`select-option-item ${iconClass} ${value === selected ? selectedClass : ''}`}
        onClick={() => handleRadio(target, value)}
      >
        <span className="select-option-text">{text}</span>
      </button>
    </div>
  ))
}
