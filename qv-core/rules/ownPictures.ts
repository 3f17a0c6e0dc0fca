/** Where pictures lie that our services hold for us. */
export const FILE_CDN_HOST = 'cdn.filestackcontent.com'
export const IMAGE_SEARCH_CDN_HOST = 'images.unsplash.com'

/** Whether a picture is the town's own. One that lies elsewhere tells its owner who looks at it, and when. */
export const isOwnPicture = (address: string) =>
  /^\/(files|images)\//.test(address) || [FILE_CDN_HOST, IMAGE_SEARCH_CDN_HOST].some((host) => address.startsWith(`https://${host}/`))
