/*
 * Importing this module starts the WebP detection, in browsers only.
 */
import { detectWebp } from "./webp-support";

if (typeof window !== "undefined") detectWebp();

export { Picture, Picture as default, PictureContext, type PictureProps } from "./picture";
