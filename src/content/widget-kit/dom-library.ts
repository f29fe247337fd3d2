/*
 * Puts jQuery on `window`, where the kit's files use it.
 */
import jQuery from "jquery";

Object.assign(window, { jQuery, $: jQuery });
