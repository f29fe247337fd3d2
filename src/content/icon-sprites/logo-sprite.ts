/*
 * Builds the markup of the product logos and injects it on import.
 */
import { spriteMarkup } from "./drawing";
import { injectSprite } from "./inject-sprite";
import { productLogos } from "./product-logos";

injectSprite("logo-sprite", spriteMarkup(productLogos()));
