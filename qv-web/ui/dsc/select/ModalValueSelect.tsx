import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { SelectButton } from './SelectButton'

interface ModalValueSelectProps<Value> {
  title?: string
  prompt?: string
  value?: Value
  onChange(value: Value): void
  /** Values can be objects. They are compared by content. */
  options: { display: string; value: Value }[]
}

export function ModalValueSelect<Value>({ title, prompt = '', value, onChange, options }: ModalValueSelectProps<Value>) {
  return (
    <section className="dsc-forms-customInputs-select">
      <SelectButton
        title={title}
        prompt={prompt}
        label={options.find((option) => isSame(option.value, value))?.display}
        getItems={() =>
          options.map((option) => ({
            id: option.display,
            title: option.display,
            selected: isSame(option.value, value),
            onClick: () => onChange(option.value),
          }))
        }
      />
    </section>
  )
}
