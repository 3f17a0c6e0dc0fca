import { isWebAddress } from 'qv-core/config/addresses'

/** Posts the named inputs that are shown, as a page without scripts would. A field named "submit" or "action" doesn't get in the way. */
export function postForm(form: HTMLFormElement, address?: string) {
  if (address) form.setAttribute('action', address)
  const target = new URL(form.getAttribute('action') ?? '', document.baseURI).href
  if (isWebAddress(target)) HTMLFormElement.prototype.submit.call(form)
}
