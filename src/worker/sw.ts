// The offline worker, served as /sw. It keeps all loaded files, so that the game starts and plays without a network.
import { passThroughHosts, ServiceConfig } from '../services/settings.ts'

declare const __ENTRY_FILES__: string[]
/** All files of this build whose names contain a hash. */
declare const __HASHED_FILES__: string[]
declare const self: ServiceWorkerGlobalScope

/** The name of the cache. If it's changed, the next activation deletes all older caches. */
const CACHE = 'copaluz-v6'
const SHELL = [
  '/manifest.webmanifest',
  '/icons/icon-192.png',
  '/icons/icon-512.png',
  '/icons/apple-touch-icon.png',
  '/branding/orvanto.png',
  '/branding/ruta-copaluz-loading.png',
  // The first visit loads these before the worker runs, so it has to load them itself.
  ...__ENTRY_FILES__,
]
/** The two addresses of the game's page. */
const PAGES = ['/', '/index.html'].map((path) => self.location.origin + path)
/** If the network takes longer than this, a kept copy is used. */
const PATIENCE_MS = 3000

const isPage = ({ mode, url }: Request) => mode === 'navigate' || /(\/|\.html)$/.test(new URL(url).pathname)

/** The key under which a file is kept: its address without the query, however it was requested. */
const addressOf = ({ url }: Request) => url.split('?')[0]

/** Whether the answer is the wanted file. Some hosts send a page instead of a missing file, which its type gives away. */
function isSound(request: Request, answer: Response) {
  const type = /\.(js|css)$/.test(addressOf(request)) ? /script|css/i : /^(?!text\/html)/i
  return answer.ok && (isPage(request) || type.test(answer.headers.get('content-type') ?? ''))
}

/** The kept copy. Hosts that send "Vary: Origin" would hide it from other kinds of requests, so that header is ignored. */
const copyAt = (address: string, cacheName?: string) => caches.match(address, { ignoreVary: true, cacheName }).catch(() => undefined)

/**
 * The hashed files that the game's page names, or null if it's another page, such as a login or a notice about maintenance. The
 * game's page is recognised by its script, which has such a name in all releases and on the development server.
 */
async function gameFilesOf(page: Response): Promise<string[] | null> {
  const text = await page.clone().text()
  return /"\/(assets\/index-[^"/]+\.js|src\/main\.tsx)/.test(text) ? (text.match(/\/assets\/[^"]+/g) ?? []) : null
}

/** A file that is being loaded. `arrived` settles when it's complete, `kept` when it's in the cache, which may fail if that is full. */
interface Delivery {
  arrived: Promise<Response>
  kept: Promise<unknown>
}

/** The network was too slow for a request, and hasn't delivered anything since. */
let silent = false

/** The complete answer. Rejects if it's an error or another page instead of the file, or if the line breaks off half-way. */
async function whole(request: Request, answering: Promise<Response>): Promise<Response> {
  const answer = await answering
  // Redirects are passed on, and the browser follows them.
  if (answer.type === 'opaqueredirect') return answer
  const body = isSound(request, answer) ? await answer.clone().blob() : null
  if (!body?.size) throw new Error(`${request.url} is missing`)
  silent = false
  return new Response(body, answer)
}

async function keep(address: string, answer: Response) {
  const copy = answer.clone()
  if (copy.ok) await (await caches.open(CACHE)).put(address, copy)
}

function receive(request: Request, answering = fetch(request)): Delivery {
  const arrived = whole(request, answering)
  return { arrived, kept: arrived.then((answer) => keep(addressOf(request), answer)) }
}

/**
 * Files that were loaded together with the newest page, by the page's id and the file's address. Only that page gets them from
 * here, and needn't load them again. If the worker ends meanwhile, they are simply loaded once more.
 */
const luggage = new Map<string, Promise<Response>>()

async function receiveFiles(paths: string[], visit: string): Promise<Delivery[]> {
  const requests = paths.map((path) => new Request(path))
  const copies = await Promise.all(requests.map((request) => copyAt(request.url, CACHE)))
  if (visit) luggage.clear()
  return requests
    .filter((_, i) => !copies[i])
    .map((request) => {
      const file = receive(request)
      if (visit) luggage.set(`${visit} ${request.url}`, file.arrived)
      return file
    })
}

/**
 * Loads the game's page together with its files. If there is an older game, the new page only arrives when its files have, since
 * it couldn't start without them. The page is kept last, so that an update that breaks off leaves the old game complete. Other
 * pages at this address are shown but not kept.
 */
function receivePage(request: Request, answering = fetch(request), visit = ''): Delivery {
  const page = whole(request, answering)
  const paths = page.then(gameFilesOf)
  const files = paths.then((paths) => receiveFiles(paths ?? [], visit))
  const arrived = files.then(async (files) => {
    if (await copyAt(PAGES[0])) await Promise.all(files.map((file) => file.arrived))
    return page
  })
  const kept = files.then(async (files) => {
    await Promise.all(files.map((file) => file.kept))
    if (!(await paths)) return
    for (const address of PAGES) await keep(address, await page)
    // If files had to be loaded, the old page may have been shown instead, and still needs its own files.
    if (!files.length) await retireOldFiles()
  })
  return { arrived, kept }
}

async function storeGame() {
  // Hashed files never change, and the page has just loaded them, so they are taken from the browser's own cache.
  const requests = SHELL.map((path) => new Request(path, { cache: path.startsWith('/assets/') ? 'force-cache' : 'default' }))
  await Promise.allSettled(requests.map((request) => receive(request).kept))
  await Promise.allSettled(Object.values(receivePage(new Request('/'))))
}

/** Deletes the files of older releases. Does nothing until the kept page is that of this release. */
async function retireOldFiles() {
  const cache = await caches.open(CACHE)
  const page = await cache.match('/', { ignoreVary: true })
  const files = page && (await gameFilesOf(page))
  if (!files?.every((path) => __HASHED_FILES__.includes(path))) return
  for (const name of await caches.keys()) if (name !== CACHE) await caches.delete(name)
  // Tiles of any release stay, since an old street is better than none. Fonts stay too: they hardly ever change, and an open page
  // of the old release may still need them.
  for (const request of await cache.keys()) {
    const { origin, pathname } = new URL(request.url)
    if (origin === self.location.origin && /^\/assets\/.*\.(js|css)$|\.apk$/.test(pathname) && !__HASHED_FILES__.includes(pathname))
      await cache.delete(request)
  }
}

/** Answers from the network, or with a kept copy if that fails or takes too long. An error never replaces a working copy. */
async function networkFirst(request: Request, answering: Promise<Response>, arrived: Promise<Response>): Promise<Response> {
  // While the network is silent, only the page itself waits for it, and other files use their copies at once.
  const patience = silent && request.mode !== 'navigate' ? 0 : PATIENCE_MS
  const late = new Promise<'late'>((over) => setTimeout(over, patience, 'late'))
  const outcome = await Promise.race([arrived.catch(() => 'missing'), late])
  if (outcome instanceof Response) return answering
  if (outcome === 'late') silent = true
  const copy = await copyAt(addressOf(request))
  if (copy) return copy
  try {
    return await answering
  } catch (offline) {
    const page = await copyAt('/')
    if (page) return page
    throw offline
  }
}

async function cacheFirst(request: Request): Promise<Response> {
  const stored = await caches.match(request)
  if (stored) return stored
  const answer = await fetch(request)
  if (!answer.ok) return answer
  const copy = answer.clone()
  caches
    .open(CACHE)
    .then((cache) => cache.put(request, copy))
    .catch(() => {})
  return answer
}

/** The content may be on another host. Unlike other files from there, it changes, so the network comes first. */
const contentAddress = new URL(ServiceConfig.content.url, self.location.origin).href

const passesThrough = (host: string) => passThroughHosts.some((known) => host === known || host.endsWith(`.${known}`))

self.addEventListener('install', (event) => event.waitUntil(storeGame().then(() => self.skipWaiting())))

self.addEventListener('activate', (event) => event.waitUntil(retireOldFiles().then(() => self.clients.claim())))

self.addEventListener('fetch', (event) => {
  const { request, clientId, resultingClientId } = event
  const { host, origin } = new URL(request.url)
  // The phone app isn't kept: it's large, and an old one is useless.
  if (request.method !== 'GET' || passesThrough(host) || addressOf(request).endsWith('.apk')) return
  if (origin !== self.location.origin && request.url !== contentAddress) return event.respondWith(cacheFirst(request))
  const address = addressOf(request)
  const brought = luggage.get(`${clientId} ${address}`)
  if (brought) {
    luggage.delete(`${clientId} ${address}`)
    return event.respondWith(brought)
  }
  const answering = fetch(request)
  const { arrived, kept } = PAGES.includes(address) ? receivePage(request, answering, resultingClientId) : receive(request, answering)
  // The file is kept even if it arrives too late for this request.
  event.waitUntil(kept.catch(() => {}))
  event.respondWith(networkFirst(request, answering, arrived))
})
