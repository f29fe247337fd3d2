/** In a module, importing a published style sheet makes the loader fetch it first. */
declare module "*.css" {}

/** The compiled style sheet as a string: for shells, and for scripts that bring their own styles. */
declare module "*.css?inline" {
  const css: string;
  export default css;
}
