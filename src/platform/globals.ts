// Every global and window event that more than one area uses, typed once. Larger types stand in contracts/, the
// objects that apps and engines put on the page in hosts/. A global of one area is declared in that area.

export {};

// The module loader
declare global {
  interface Window {}
}

// The gateway client
declare global {
  interface Window {}
}

// The page logger, the hybrid layer and the sign-in state
declare global {
  interface Window {}
}

// Error reporters and monitors
declare global {
  interface Window {}
}

// Page data and the pipeline
declare global {
  interface Window {}
}

// Rendering, and what shells say of device and timing
declare global {
  interface Window {}
}
