import type { ComponentChildren, FunctionComponent, Ref } from "preact";
import type { AppearEvent } from "./appear-events";
import type { Style } from "./styles";

export interface ElementProps {
  className?: string;
  ref?: Ref<HTMLElement>;
  children?: ComponentChildren;
  onClick?(event: MouseEvent): unknown;
  onAppear?(event: AppearEvent): unknown;
  onDisappear?(event: AppearEvent): unknown;
  onPreAppear?(event: AppearEvent): unknown;
  [attribute: string]: unknown;
}

export interface ViewProps extends ElementProps {
  style?: Style;
}

export interface LinkProps extends ViewProps {
  /** A URL that would run a script is dropped. */
  href?: string;
  target?: string;
}

/** A tag name, typed as a component: preact's types for tags know neither our styles nor appear events. */
export const hostElement = <Props = ViewProps>(tag: string) => tag as unknown as FunctionComponent<Props>;

// Plain elements: they cost no component instance and bring no styles of their own.
export const View = hostElement("div");
export const Link = hostElement<LinkProps>("a");
