/*
 * Puts a new framework on the window as TESSEL, unless findFramework finds one.
 */
import { createFramework } from "../framework";
import { findFramework } from "../page-framework";

if (!findFramework()) Object.assign(window, { TESSEL: createFramework() });
