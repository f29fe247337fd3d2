/*
 * Builds the markup of the interface icons and injects it on import.
 */
import { spriteMarkup } from "./drawing";
import { injectSprite } from "./inject-sprite";
import { interfaceIcons } from "./interface-icons";

injectSprite("icon-sprite", spriteMarkup(interfaceIcons()));
