import './NotBuiltYet.css'

/** Stands where a page or a panel will be. */
export const NotBuiltYet = ({ title }: { title: string }) => (
  <section className="not-built-yet">
    <h1>{title}</h1>
    <p>This part of Quorvane isn't built yet.</p>
  </section>
)

/** A component that says what will be in its place. */
export const notBuiltYet =
  <Props extends object>(title: string) =>
  (_props: Props) => <NotBuiltYet title={title} />
