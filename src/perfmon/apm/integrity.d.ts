/** The digest of a published script, for its element's `integrity`. The build works it out. */
declare module "*?integrity" {
  const digest: string;
  export default digest;
}
