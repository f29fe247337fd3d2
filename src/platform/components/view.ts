import type { ComponentChildren, FunctionComponent, Ref } from "preact";
import type { AppearEvent } from "./appear-events";
import type { Style } from "./styles";

export interface ViewProps {
  style?: Style;
  className?: string;
  ref?: Ref<any>;
  children?: ComponentChildren;
  onClick?(event: MouseEvent): unknown;
  onAppear?(event: AppearEvent): unknown;
  onDisappear?(event: AppearEvent): unknown;
  [attribute: string]: any;
}

export interface LinkProps extends ViewProps {
  href?: string;
  target?: string;
}

const element = <Props>(name: string) => name as unknown as FunctionComponent<Props>;

// Plain elements, so they cost no component of their own and look as their styles and classes say.
export const View = element<ViewProps>("div");
export const Link = element<LinkProps>("a");
