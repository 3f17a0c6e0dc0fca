import type { ComponentProps, FormEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '../../../dsc/button/IconButton'
import { PlusIcon } from '../../../dsc/icons'
import { FilledTextField } from '../../../dsc/input/FilledTextField'
import { FormDraft, useDraftState } from '../../editing/FormDraft'
import { PagedList } from '../../generic/PagedList'
import { ChannelTemplateResult } from '../../shelf/ChannelTemplateResult'
import './NewFromTemplate.css'

export type Template = ComponentProps<typeof ChannelTemplateResult>['item']

interface NewFromTemplateProps<Item> {
  type: 'channel' | 'subgroup'
  /** Identifies the draft: the id or URL of the new item's parent. */
  draftKey: string
  heading: string
  /** Label of the name field. */
  label: string
  buttonLabel: string
  templates: ComponentProps<typeof PagedList<Item>>['list']
  describe(item: Item): Template
  /** With a template, the name can be empty. */
  create(name: string, template?: Template): void
}

/** Asks for a name, or for a template to start from. */
export const NewFromTemplate = <Item,>({ type, draftKey, ...props }: NewFromTemplateProps<Item>) => (
  <FormDraft type={type} draftKey={draftKey}>
    <NameOrTemplate {...props} />
  </FormDraft>
)

function NameOrTemplate<Item>(props: Omit<NewFromTemplateProps<Item>, 'type' | 'draftKey'>) {
  const { heading, label, buttonLabel, templates, describe, create } = props
  const { t } = useTranslation()
  const [name, setName] = useDraftState('name', '')

  function submit(event: FormEvent) {
    event.preventDefault()
    if (name.trim()) create(name)
  }

  return (
    <section className="new-from-template">
      <h2>{heading}</h2>
      <form onSubmit={submit}>
        <FilledTextField label={label} maxLength={256} value={name} onChange={setName} />
        <IconButton type="submit" variant="primary" label={buttonLabel} disabled={!name.trim()}>
          <PlusIcon />
        </IconButton>
      </form>
      <PagedList
        list={templates}
        empty={{ declaration: t('common:imports.qvWeb.ui.components.group.create.NewFromTemplate.empty', 'There are no templates yet') }}
      >
        {(items) => (
          <ul>
            {items.map(describe).map((template) => (
              <ChannelTemplateResult key={template.url} item={template} handleSelectedTemplate={() => create(name, template)} />
            ))}
          </ul>
        )}
      </PagedList>
    </section>
  )
}
