// What the page's modules share. It is a module itself, so that they don't each carry a copy.

export { isVisitorAsked } from "../../service/api";
export { type Content, element, fill } from "../../shared/markup";
export { followTaps, holdSecondTap } from "../../shared/second-tap";
export * from "../../shared/values/gaps";
export * from "./call-up";
export * from "./container";
export * from "./dom";
export * from "./icons";
export * from "./modules";
export * from "./page";
export * from "./records";
export * from "./requests";
export * from "./sign-in-return";
