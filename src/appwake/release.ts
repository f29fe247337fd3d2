export const libraryRelease = "1.0.39";

/** The CDN's path of the core or of a plugin, such as "plugin-evoke-ui". */
export const libraryFile = (name: string) => `app/callbeam/${libraryRelease}/${name}.js`;
