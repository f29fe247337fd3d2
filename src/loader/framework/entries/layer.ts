/*
 * Puts the page's framework on the loader, which must have run before.
 */
import { pageFramework } from "../../../platform/tessel/page-framework";
import { runOnLoader } from "../on-loader";

if (!window.rozadere) throw new Error("tessel-layer needs the loader before it");
runOnLoader(pageFramework(), window.rozadere);
