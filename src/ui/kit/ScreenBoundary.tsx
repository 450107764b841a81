import { Component, type ComponentChildren } from 'preact'

interface Props {
  children: ComponentChildren
  /** Shown in place of a screen that has failed. */
  fallback: ComponentChildren
}

/** Catches errors of screens. It's around the screens but not the canvas, so that an error in a menu doesn't end the game. */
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
