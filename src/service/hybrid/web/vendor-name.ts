/** The name under which a browser has a feature, its own or with a vendor's prefix. */
export const vendorName = (owner: object, name: string) =>
  ["", "moz", "ms", "webkit"]
    .map((prefix) => prefix + (prefix ? name[0]!.toUpperCase() + name.slice(1) : name))
    .find((name) => name in owner);
