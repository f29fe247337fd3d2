/*
 * Applies `pictureModule` to items of class `mui-wpimagetext-item` and brings their styles.
 */
import { pictureModule } from "./picture-module";
import "./pictures-and-text.css";

export const initView = pictureModule("mui-wpimagetext-item");
