import { start } from "./start";
import type { Track } from "./vantri";

start();

export const version = "1.1.18";
export const register = (properties: object) => void window.vantri?.register?.(properties);
export const trackEvent: Track = (...args) => window.vantri?.track?.(...args);
