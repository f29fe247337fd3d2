/*
 * Starts the engine with the abilities that the page declares, as soon as this module runs, and
 * guards the page against staying blank.
 */
import type { AbilityContext } from "../engine/ability-context";
import { createEngine } from "../engine/engine";
import { guardAgainstBlankPage } from "./blank-page-guard";

declare global {
  interface Window {
    /** The running engine. */
    vndq?: AbilityContext;
  }
}

const { $ability, rozadere } = window;
if (!$ability || !rozadere) throw new Error("The page declares no $ability, or has no loader.");

const { context, start } = createEngine($ability, rozadere, {
  pageReady: new Promise((resolve) => rozadere.ready(resolve)),
  onPassEnd: (isCodeOverdue) => checkForBlankPage(isCodeOverdue),
});
/**
 * Comes before start, so that the guard's hooks catch the first render.
 */
const checkForBlankPage = guardAgainstBlankPage(context);
window.vndq = context;
start();
