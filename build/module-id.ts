/** A module id is its package, the first two parts, and the entry in it. */
export function splitId(id: string) {
  const [family, name, ...entry] = id.split("/");
  return { package: `${family}/${name}`, entry: entry.join("/") };
}
