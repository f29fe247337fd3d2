const { fetch } = window as any;

/** The browser's own fetch, also on a page that has put {@link jsonpFetch} in its place. */
export const standardFetch: typeof window.fetch = fetch.standard ?? fetch.bind(window);
