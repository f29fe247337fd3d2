/*
 * Maps each page's id to the shell that builds it.
 */
import { pcPage } from "./shell/pc.ts";
import { phonePage } from "./shell/phone.ts";

export const pages = { "marketplace-home": pcPage, "marketplace-toolbar": phonePage };
