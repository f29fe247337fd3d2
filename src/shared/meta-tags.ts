/** The content of the first meta tag of that name; undefined without one, or without a document. */
export const metaContent = (name: string) =>
  typeof document === "undefined"
    ? undefined
    : document.querySelector<HTMLMetaElement>(`meta[name="${name}"]`)?.content;
