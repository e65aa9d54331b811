import { isPhoneApp } from './phone'

/**
 * The protected store for the few secrets that outlive a restart. On a phone it is the system's own (key chain, key store).
 * In a browser each text is sealed with a key that the browser keeps and never gives out.
 */
interface Credentials {
  read(name: string): Promise<string | null>
  write(name: string, text: string): Promise<void>
  remove(name: string): Promise<void>
}

async function phoneCredentials(): Promise<Credentials> {
  const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
  return {
    read: async name => ((await SecureStorage.get(name)) as string | null) ?? null,
    write: (name, text) => SecureStorage.set(name, text),
    remove: async name => void (await SecureStorage.remove(name)),
  }
}

const wrapped = <T>(request: IDBRequest<T>) =>
  new Promise<T>((done, failed) => {
    request.onsuccess = () => done(request.result)
    request.onerror = () => failed(request.error)
  })

async function browserCredentials(): Promise<Credentials> {
  const opening = indexedDB.open('credentials', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('sealed')
  const database = await wrapped(opening)
  const records = (mode: IDBTransactionMode) => database.transaction('sealed', mode).objectStore('sealed')

  async function sealingKey(): Promise<CryptoKey> {
    const kept = await wrapped<CryptoKey | undefined>(records('readonly').get('key'))
    if (kept) return kept
    const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
    await wrapped(records('readwrite').put(key, 'key'))
    return key
  }
  const key = await sealingKey()

  return {
    async read(name) {
      const sealed = await wrapped<{ iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer } | undefined>(records('readonly').get(`text:${name}`))
      return sealed ? new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv: sealed.iv }, key, sealed.data)) : null
    },
    async write(name, text) {
      const iv = crypto.getRandomValues(new Uint8Array(12))
      const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text))
      await wrapped(records('readwrite').put({ iv, data }, `text:${name}`))
    },
    remove: async name => void (await wrapped(records('readwrite').delete(`text:${name}`))),
  }
}

let opened: Promise<Credentials> | undefined
const open = () => (opened ??= isPhoneApp() ? phoneCredentials() : browserCredentials())

/** Without a protected store (private window, old browser) a secret isn't kept at all. */
const orNothing = <T>(work: Promise<T>) => work.catch(() => null)

export const credentials = {
  read: (name: string) => orNothing(open().then(store => store.read(name))),
  write: (name: string, text: string) => orNothing(open().then(store => store.write(name, text))),
  remove: (name: string) => orNothing(open().then(store => store.remove(name))),
}
