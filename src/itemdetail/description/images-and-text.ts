/*
 * Sets up the loading of images that stand in `mui-wpimagetext-item` boxes.
 */
import { imageModule } from "./image-module";
import "./images-and-text.css";

export const initView = imageModule("mui-wpimagetext-item");
