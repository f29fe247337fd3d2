export { Picture, Picture as default, PictureContext, type PictureProps } from "./picture";
