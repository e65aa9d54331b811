// eslint-disable-next-line no-restricted-syntax -- here it is given what it lacks elsewhere
import { type Component, defineAsyncComponent } from 'vue'
import { toast } from '@/core/toast'

/**
 * A part of a page whose code comes by itself. The user has not tapped for it and so would not tap again: a lost file is asked for until
 * it is there, and the user is told why something is missing.
 */
export const loadLater = <Part extends Component>(load: () => Promise<{ default: Part }>) =>
  defineAsyncComponent<Part>({
    loader: load,
    onError(failure, retry, _giveUp, tries) {
      console.warn(failure)
      if (tries === 3) toast('网络异常，请检查网络')
      setTimeout(retry, Math.min(tries * 2, 30) * 1000)
    },
  })
