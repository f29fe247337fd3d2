/*
 * Starts the analytics on import, and exports wrappers that look up `window.vantri` anew at each
 * call.
 */
import release from "release:@orvq/site-analytics/index";
import { start } from "./start";
import type { Track } from "./vantri";

start();

export const version = release;
export const register = (properties: object) => void window.vantri?.register?.(properties);
export const trackEvent: Track = (...args) => window.vantri?.track?.(...args);
