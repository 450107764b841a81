/** Whether the page runs inside the phone app, whose shell puts its bridge object on the page. */
export const isNativeShell = 'Capacitor' in globalThis
