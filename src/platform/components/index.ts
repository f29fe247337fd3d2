import "./host-elements";
import "./older-browsers";

export {
  Component,
  type ComponentChildren,
  type ComponentType,
  createContext,
  Fragment,
  h,
  type JSX,
  type Ref,
  type VNode,
} from "preact";
export {
  useCallback,
  useContext,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useReducer,
  useRef,
  useState,
} from "preact/hooks";
export type { AppearEvent } from "./appear-events";
export { type Driver, documentDriver } from "./document-driver";
export { Guard } from "./guard";
export { Image, type ImageProps } from "./image";
export { memo } from "./memo";
export { render } from "./render";
export { convertUnits, flattenStyle, type Style, type StyleRecord, setUnits } from "./styles";
export { Text, type TextProps } from "./text";
export { Link, type LinkProps, View, type ViewProps } from "./view";
