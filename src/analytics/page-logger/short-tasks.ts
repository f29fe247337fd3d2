import { whenLeaving } from "../../shared/page-ready";
import { reportTrouble } from "./trouble-report";

/** Work in pieces, each of which ends with a `yield`; what interrupts other work stands before it. */
const works: Iterator<void>[] = [];
let isAtWork = false;
/** A page that nobody looks at, or that is left, needs no turn of its own. */
let isUnseen = document.hidden;

whenLeaving(() => {
  isUnseen = true;
  goOn();
});

/** Does work in its order, and lets the page go on between the pieces. */
export function inShortTasks(work: Iterator<void>) {
  works.unshift(work);
  if (!isAtWork) goOn();
}

/** The same for what comes up in such work; at other times all of it is done at once. */
export function inTurn(work: Iterator<void>) {
  if (isAtWork) inShortTasks(work);
  else while (!work.next().done);
}

/** Does one piece that takes time, or several that take none. */
function goOn() {
  const now = performance.now();
  isAtWork = true;
  while (works.length && (isUnseen || performance.now() === now)) doPiece(works[0]!);
  isAtWork = false;
  if (works.length) setTimeout(goOn);
}

/** Trouble ends the work, and is reported. */
function doPiece(work: Iterator<void>) {
  let isDone = true;
  try {
    isDone = !!work.next().done;
  } catch (error) {
    const { message, stack = "" } = error as Error;
    reportTrouble({ message, error: stack, filename: "statoraLoad" });
  }
  if (isDone) works.splice(works.indexOf(work), 1);
}
