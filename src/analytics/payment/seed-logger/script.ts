import { createSeedLogger } from "./seed-logger";

// Elsewhere the name `Tracker` is the error tracker's. No page loads both.
const isInstalled = typeof window.Tracker === "function" && "pvonly" in window.Tracker;
if (!isInstalled) Object.assign(window, { Tracker: createSeedLogger() });
