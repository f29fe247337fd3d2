/*
 * Sets up the loading of images that stand in `mui-custommodule-item` boxes.
 */
import { imageModule } from "./image-module";
import "./custom-images.css";

export const initView = imageModule("mui-custommodule-item");
