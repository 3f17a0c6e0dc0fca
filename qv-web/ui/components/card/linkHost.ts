const HOST = /^(?:[\w.~%!$&'()*+,;=-]+@)?(?:[\w.~%-]+|\[[\w.~%!$&'()*+,;=:-]+\])/

/** The host in an address, as it is shown below a link: whoever hides it behind a name shows the name too. */
export const extractLinkHost = (url: string | null | undefined): string | undefined =>
  HOST.exec((url ?? '').replace('http://', '').replace('https://', ''))?.[0]
