import { isWebAddress } from 'qv-core/config/urls'

/** Posts the named inputs that are shown, as a page without scripts would. A field named "submit" or "action" doesn't get in the way. */
export function postForm(form: HTMLFormElement, url?: string) {
  if (url) form.setAttribute('action', url)
  const target = new URL(form.getAttribute('action') ?? '', document.baseURI).href
  if (isWebAddress(target)) HTMLFormElement.prototype.submit.call(form)
}
