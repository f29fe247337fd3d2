// The states of a module record, in order. Pages compare these numbers.
export const ERROR = -1;
export const INIT = 0;
export const LOADING = 1;
export const LOADED = 2;
export const READY_TO_ATTACH = 3;
export const ATTACHING = 4;
export const ATTACHED = 5;
