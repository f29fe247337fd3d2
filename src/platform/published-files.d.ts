/** The release under which `published.ts` names that script or module. The build writes it. */
declare module "release:*" {
  const release: string;
  export default release;
}

/** A published script that this one loads later. */
declare module "built:*" {
  /** Its path below the CDN's root, which changes with its content. */
  export const file: string;
  /** Its digest, for the element's `integrity`. */
  export const integrity: string;
}
