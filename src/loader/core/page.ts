/** The window, for what pages and other scripts keep on it. */
export const page = window as any;
