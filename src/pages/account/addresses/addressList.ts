import { usePagedList } from '@/components/lists/pagedList'
import type { Outcome } from '@/core/outcome'
import { store } from '@/core/store'

/** The rows of the user's address book. They come all at once, and anew after one was edited. A guest has none. */
export const useAddressList = <Row extends { id: number }>(load: (userId: number) => Promise<Outcome<readonly Row[]>>) =>
  usePagedList<Row, readonly Row[]>(
    async () => {
      const { curUserId } = store.sidebar
      return curUserId > 0 ? load(curUserId) : { data: [] }
    },
    { key: 'id', listed: 'addresses', read: rows => ({ rows, isLast: true }) },
  )
