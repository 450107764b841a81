/** The object that the phone app's shell puts on the page. */
const bridge = (globalThis as { Capacitor?: { Plugins?: Record<string, unknown> } }).Capacitor

export const isNativeShell = bridge !== undefined

/** A plugin of the shell; only some builds of the app have it. */
export const shellPlugin = <Plugin>(name: string) => bridge?.Plugins?.[name] as Plugin | undefined
