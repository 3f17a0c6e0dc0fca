/** The number of characters left. */
export const CharacterCount = ({ count }: { count: number }) => (
  <span className={`new-post-count ${count < 0 ? 'exceeded' : ''}`} role={count < 0 ? 'alert' : undefined}>
    {count}
  </span>
)
