/*
 * Gathers what components are built from: preact's elements and hooks, and this directory's own
 * components, render and style functions. Importing it also has effects: it extends the host
 * elements and, where queueMicrotask is missing, sets how preact schedules.
 */
import { options } from "preact";
import { extendHostElements } from "./host-elements";

extendHostElements();

// preact schedules its renders with queueMicrotask, which is newer than the oldest phones we serve.
if (typeof queueMicrotask !== "function") {
  // The promise callback runs once the current code has finished, so several state changes in a
  // row still share one draw.
  options.debounceRendering = (flush) => {
    Promise.resolve().then(flush);
  };
}

export {
  Component,
  type ComponentChildren,
  type ComponentType,
  createContext,
  createPortal,
  Fragment,
  h,
  type JSX,
  type Ref,
  toChildArray,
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
export { setStyleConverter } from "./host-elements";
export { Image, type ImageProps } from "./image";
export { memo } from "./memo";
export { render } from "./render";
export { convertUnits, flattenStyle, type Style, type StyleRecord, setUnits } from "./styles";
export { Text, type TextProps } from "./text";
export { type ElementProps, Link, type LinkProps, View, type ViewProps } from "./view";
