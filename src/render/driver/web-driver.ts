/*
 * Builds the browser's driver, whose styles are normalised and then converted, with setters for
 * the conversion's settings.
 */
import { convertUnits, type Style, setUnits } from "../../platform/components";
import { createDomDriver } from "./dom-driver";
import { normaliseStyle } from "./normalise-style";

/**
 * Normalising comes first, as it can itself produce `rpx` lengths.
 */
export const toNormalisedCss = (style: Style) => convertUnits(normaliseStyle(style));

export const webDriver = {
  ...createDomDriver(toNormalisedCss),
  setViewportWidth: (viewportWidth: number) => setUnits({ viewportWidth }),
  setUnitPrecision: (decimals: number) => setUnits({ decimals }),
  setDecimalPixelTransformer: (toLength: (designUnits: number) => string) => setUnits({ toLength }),
};
