import { getBrandedConfig } from 'qv-core/config/brandedConfig'

/** The configuration names the site's usual host, but the page may be served from another one. */
const toCurrentHost = (url: string | undefined) => url && new URL(new URL(url, location.href).pathname, location.href).href

/** The site's name, icon and description in the document's head. */
export function HeadMeta() {
  const { siteName, favicon, metaInfo, copyright } = getBrandedConfig()
  return (
    <>
      <title>{siteName ?? metaInfo?.title ?? copyright}</title>
      <link rel="shortcut icon" href={favicon ?? '/images/favicon/favicon.ico'} />
      {metaInfo && (
        <>
          <meta name="description" content={metaInfo.description} />
          <meta name="ogtitle" property="og:title" content={metaInfo.title} />
          <meta name="ogdescription" property="og:description" content={metaInfo.description} />
          <meta property="og:image" content={toCurrentHost(metaInfo.image)} />
          <meta property="og:url" content={toCurrentHost(metaInfo.url)} />
        </>
      )}
    </>
  )
}
