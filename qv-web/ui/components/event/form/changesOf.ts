import { equal } from '@wry/equality'

/** The members that differ: only they are sent, so that the rest stays as others have it. */
export const changesOf = <Form extends object>(before: Form, after: Form) =>
  Object.fromEntries(Object.entries(after).filter(([name, value]) => !equal(value, before[name as keyof Form]))) as Partial<Form>
