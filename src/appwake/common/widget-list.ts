import { asArray, asRecord } from "../../shared/values/objects";
import type { OpenAppConfig } from "../types";

export const bottomButtonType = 1;
export const topBannerType = 2;
export const sideBarType = 3;

/** The widgets that the configuration asks for, each with its settings as JSON. */
export const widgetsOf = ({ pageConfig }: OpenAppConfig) =>
  asArray(pageConfig?.openUiConfig?.openWidgets)
    .map(asRecord)
    .map(({ type, jsonContent }) => ({ type: Number(type), jsonContent }));

export const hasSideBar = (config: OpenAppConfig) =>
  widgetsOf(config).some(({ type }) => type === sideBarType);
