import { Component, type ComponentChildren } from "preact";

interface GuardProps {
  children?: ComponentChildren;
  /** Default: writes the error to the console. */
  onError?(error: unknown): void;
}

/** An error boundary: when its content throws, the content is removed and the rest of the page stays. */
export class Guard extends Component<GuardProps, { hasFailed?: boolean }> {
  override componentDidCatch(error: unknown) {
    this.setState({ hasFailed: true });
    (this.props.onError ?? console.error)(error);
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
