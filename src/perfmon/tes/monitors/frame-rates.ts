/*
 * Measures how smoothly the page scrolls and animates, using the frame loops that the caller
 * shares between both monitors. Scrolling has one loop that keeps running and is summed up at each
 * hiding of the page. Every transition or animation gets a loop of its own, which ends with it,
 * and its report is put off until the browser is idle.
 */
import type { ExperienceStatistics } from "../../../platform/contracts/experience-statistics";
import { whenIdle } from "../../../shared/async/idle";
import { watchHiding } from "../../../shared/departure";
import { fullSelector } from "../../../shared/reporting/element-paths";
import { randomString } from "../../../shared/values/random-ids";
import { addInterval, type FrameSamplers, mean, summarizeFrames } from "../frames";

const maxScrollIntervals = 10_000;
const minScrollIntervals = 51;
const maxAnimationIntervals = 1000;
const frameMs = 1000 / 60;

/** Measures the frames in which the page scrolled, and sums them up when it is hidden. */
export function watchScrollFrames(statistics: ExperienceStatistics, frames: FrameSamplers) {
  const intervals: number[] = [];
  let lastOffset = 0;
  frames.start("scroll", (interval) => {
    // Frames in which the page stood still say nothing about scrolling and would distort the
    // rates.
    if (window.scrollY === lastOffset) return;
    lastOffset = window.scrollY;
    addInterval(intervals, interval, maxScrollIntervals);
  });
  watchHiding(() => {
    // Too few frames are not discarded: they stay in the list and count towards the next hiding.
    if (intervals.length < minScrollIntervals) return;
    statistics.send("scroll", ["fps", ...summarizeFrames(intervals.splice(0))], false, true);
  });
}

/** Reports the dropped frames and the frame rate of each transition and animation, the first time it runs. */
export function watchAnimationFrames(statistics: ExperienceStatistics, frames: FrameSamplers) {
  const sentNames = new Set<string>();

  function report(name: string, elapsedSeconds: number, intervals: number[]) {
    // An animation of 0.31 s should have 18 frames; with 15 intervals measured, 3 / 18 or about
    // 0.17 were dropped. One shorter than a frame gives 0, which would be a division by zero, and
    // returns before its name is marked as sent.
    const expected = Math.floor((1000 * elapsedSeconds) / frameMs);
    if (!expected || sentNames.has(name)) return;
    sentNames.add(name);
    statistics.send(name, ["animFPS", (expected - intervals.length) / expected, 1000 / mean(intervals)]);
  }

  function measure(kind: "transition" | "animation", target: Element) {
    // Several animations can run at once, and the samplers ignore a second start under the same
    // id.
    const id = randomString(16);
    const intervals: number[] = [];
    const stop = () => {
      frames.stop(id);
      stopWatchingPage();
      target.removeEventListener(`${kind}end`, onEnd);
      target.removeEventListener(`${kind}cancel`, stop);
    };
    const onEnd = (event: Event & Partial<TransitionEvent & AnimationEvent>) => {
      stop();
      if (!intervals.length) return;
      const { propertyName, animationName, elapsedTime = 0 } = event;
      // Read now, because the path is empty once the event has been dispatched.
      const path = event.composedPath();
      whenIdle(() =>
        report(`${fullSelector(path)}%${kind}%${propertyName ?? animationName}`, elapsedTime, intervals),
      );
    };
    // A hidden page has no frames to drop.
    const stopWatchingPage = watchHiding(stop);
    target.addEventListener(`${kind}end`, onEnd);
    target.addEventListener(`${kind}cancel`, stop);
    frames.start(id, (interval) => {
      // Not every browser fires a cancel event at an element that was removed.
      if (target.isConnected) addInterval(intervals, interval, maxAnimationIntervals);
      else stop();
    });
  }

  for (const kind of ["transition", "animation"] as const) {
    document.addEventListener(`${kind}start`, ({ target }) => {
      if (target instanceof Element) measure(kind, target);
    });
  }
}
