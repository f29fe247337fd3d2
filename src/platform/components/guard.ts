import { Component, type ComponentChildren } from "preact";

interface GuardProps {
  children?: ComponentChildren;
  /** Default: writes the error to the console. */
  onError?(error: unknown): void;
  /** When it changes, content that has failed gets another try. */
  resetKey?: unknown;
}

/** An error boundary: when its content throws, the content is removed and the rest of the page stays. */
export class Guard extends Component<GuardProps, { failure?: { resetKey: unknown } }> {
  override componentDidCatch(error: unknown) {
    this.setState({ failure: { resetKey: this.props.resetKey } });
    (this.props.onError ?? console.error)(error);
  }

  override render() {
    const { failure } = this.state;
    return failure && failure.resetKey === this.props.resetKey ? null : this.props.children;
  }
}
