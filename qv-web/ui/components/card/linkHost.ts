const HOST = /^(?:[\w.~%!$&'()*+,;=-]+@)?(?:[\w.~%-]+|\[[\w.~%!$&'()*+,;=:-]+\])/

/** The host in an address, as it is shown below a link: whoever hides it behind a name shows the name too. */
export const extractLinkHost = (address: string | null | undefined): string | undefined =>
  HOST.exec((address ?? '').replace('http://', '').replace('https://', ''))?.[0]
