import { useLayoutEffect, useReducer } from 'preact/hooks'
import { onTextChange, translate } from '../../i18n/text.ts'

type Subscribe = (listener: () => void) => () => void

/** Renders the component again whenever the source reports a change. */
export function useRefresh(subscribe: Subscribe) {
  const [, refresh] = useReducer<number, void>((renders) => renders + 1, 0)
  useLayoutEffect(() => subscribe(() => refresh()), [subscribe])
}

export function useTranslate() {
  useRefresh(onTextChange)
  return translate
}
