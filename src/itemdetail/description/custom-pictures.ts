/*
 * Applies `pictureModule` to items of class `mui-custommodule-item` and brings their styles.
 */
import { pictureModule } from "./picture-module";
import "./custom-pictures.css";

export const initView = pictureModule("mui-custommodule-item");
