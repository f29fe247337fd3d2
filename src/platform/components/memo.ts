import { type ComponentType, type FunctionComponent, h } from "preact";

type Props = Record<string, any>;

/** A component that renders again only when its properties have changed. */
export function memo<P extends Props>(
  component: ComponentType<P>,
  isSame: (before: P, now: P) => boolean = hasSameEntries,
) {
  function Memo(this: any, props: P) {
    this.shouldComponentUpdate = (next: P) => !isSame(this.props, next);
    return h(component as any, props);
  }
  return Memo as unknown as FunctionComponent<P>;
}

function hasSameEntries(before: Props, now: Props) {
  for (const name in before) if (!(name in now)) return false;
  for (const name in now) if (before[name] !== now[name]) return false;
  return true;
}
