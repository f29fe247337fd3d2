import { watchDeparture, whenBack } from "../../shared/departure";
import { reloadLostImages } from "../../shared/lost-images";
import { returnToPlace } from "../../shared/visitor-place";
import type { AbilityContext, AbilityDeclaration } from "../engine/ability-context";
import { createEngine, type EngineOptions } from "../engine/engine";
import type { Loader } from "../engine/load-modules";
import { expectsFurtherScreen } from "../shared/further-screens";
import { guardAgainstBlankPage } from "./blank-page-guard";

declare global {
  interface Window {
    /** The running engine. */
    vndq?: AbilityContext;
  }
}

export interface SolutionBuild extends Pick<EngineOptions, "optionAliases"> {
  /** The data step brings no error notice of its own. */
  guardsErrorPage?: boolean;
}

/** What a solution module exports: the engine as its pages have it. The server renderer starts one a request. */
export type Solution = (
  declaration: AbilityDeclaration,
  loader: Loader,
  options: EngineOptions,
) => ReturnType<typeof createEngine>;

export const createSolution =
  ({ optionAliases }: SolutionBuild): Solution =>
  (declaration, loader, options) =>
    createEngine(declaration, loader, { optionAliases, ...options });

/** In a page, a solution starts as it is required. */
export function startInPage(build: SolutionBuild) {
  if (typeof window === "undefined") return;
  const { $ability, rozadere } = window;
  if (!$ability || !rozadere) throw new Error("The page declares no $ability, or has no loader.");
  const { context, start } = createSolution(build)($ability, rozadere, {
    pageReady: new Promise((resolve) => rozadere.ready(resolve)),
    onCodeFound: reloadLostImages,
    onPassEnd({ isCodeOverdue }) {
      checkForBlankPage(isCodeOverdue);
      if (!isCodeOverdue && !expectsFurtherScreen(context.store)) visitorPlace.pageIsComplete();
    },
  });
  context.departure = watchDeparture();
  const visitorPlace = returnToPlace();
  context.isReturning = visitorPlace.isAwaited;
  const checkForBlankPage = guardAgainstBlankPage(context, build.guardsErrorPage);
  window.addEventListener("online", reloadLostImages);
  // What was loading when the visitor left the page is lost when they come back to it.
  whenBack(reloadLostImages);
  window.vndq = context;
  start();
}
