/** The services send switches as booleans or as strings. */
export const isTrue = (flag: unknown) => String(flag) === "true";

export const isFalse = (flag: unknown) => String(flag) === "false";

/** The entries of a list that is joined by ",", without the empty ones. */
export const commaList = (list: unknown) => (list ? String(list).split(",").filter(Boolean) : []);
