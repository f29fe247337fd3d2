export const ERROR = -1;
export const UNLOADED = 0;
export const LOADING = 1;
export const LOADED = 2;
/** Also the state of a module whose initialisation stopped on a failed dependency. */
export const INITIALIZING = 3;
export const INITIALIZED = 4;

/** The states of a module, in order. */
export const Status = { ERROR, UNLOADED, LOADING, LOADED, INITIALIZING, INITIALIZED };
