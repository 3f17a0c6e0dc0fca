/** Runs no more than so many pieces of work at a time; the others wait their turn. */
export function limitConcurrency(most: number) {
  const waiting: Array<() => void> = []
  let running = 0
  return async <Result>(work: () => Promise<Result>): Promise<Result> => {
    if (running < most) running += 1
    else await new Promise<void>((resolve) => waiting.push(resolve))
    try {
      return await work()
    } finally {
      const next = waiting.shift()
      if (next) next()
      else running -= 1
    }
  }
}
