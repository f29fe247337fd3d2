/** The style of a box with this image behind it. Quoted, a URL from data can't add to the declaration. */
export const background = (url: string) => ({ backgroundImage: url && `url(${JSON.stringify(url)})` });
