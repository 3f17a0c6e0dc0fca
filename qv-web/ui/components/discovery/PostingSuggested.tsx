/** The sidebar's panel beside a posting. */
export default function PostingSuggested() {
  return <strong>Suggestions coming soon.</strong>
}
