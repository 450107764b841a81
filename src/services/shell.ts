/** What the phone app's shell puts on the page. */
const bridge = (globalThis as { Capacitor?: { Plugins?: Record<string, unknown> } }).Capacitor

export const isNativeShell = bridge !== undefined

/** A part of the shell that only some builds of the app have. */
export const shellPlugin = <Plugin>(name: string) => bridge?.Plugins?.[name] as Plugin | undefined
