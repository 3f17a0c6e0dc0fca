const digitsOf = (text: string) => text.replace(/\D/g, '')

/** "4242 4242 4242 4242" */
export const formatCardNumber = (text: string) =>
  digitsOf(text)
    .slice(0, 19)
    .replace(/(\d{4})(?=\d)/g, '$1 ')

/** Formats as "03/30", or as "03/2030" if the year was typed in full. */
export function formatExpiry(text: string): string {
  const digits = digitsOf(text.replace(/^\s*(\d)\s*[/.-]/, '0$1')).replace(/^([2-9])/, '0$1')
  return digits.length > 2 ? `${digits.slice(0, 2)}/${digits.slice(2, 6)}` : digits
}
