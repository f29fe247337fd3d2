/*
 * Wraps a component in a class that skips a render when the old and new props compare as equal, by
 * default shallowly.
 */
import { Component, type ComponentType, h } from "preact";

/** A component that renders again only when its props have changed. */
export function memo<Props extends object>(
  component: ComponentType<Props>,
  areEqual: (previous: Props, next: Props) => boolean = isShallowEqual,
): ComponentType<Props> {
  return class Memo extends Component<Props> {
    override shouldComponentUpdate(next: Props) {
      return !areEqual(this.props, next);
    }

    override render(props: Props) {
      return h(component, props);
    }
  };
}

function isShallowEqual<Props extends object>(previous: Props, next: Props) {
  // Finds a dropped prop: from { a: 1, b: 2 } to { a: 1 }, the second loop alone sees no
  // difference.
  for (const name in previous) if (!(name in next)) return false;
  for (const name in next) if (previous[name] !== next[name]) return false;
  return true;
}
