import { Component, type ComponentChildren } from 'preact'

interface Props {
  children: ComponentChildren
  /** What the player gets in place of a screen that failed. */
  fallback: ComponentChildren
}

/** Stands round the screens, never round the canvas: a fault in a menu must not take the running game with it. */
export class ScreenBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false }

  override componentDidCatch(error: unknown) {
    console.error(error)
    this.setState({ failed: true })
  }

  override render() {
    return this.state.failed ? this.props.fallback : this.props.children
  }
}
