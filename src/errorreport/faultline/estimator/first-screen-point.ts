// From a page's paint batches to the moment at which its first screen was complete.

import type { PaintBatch } from "./paint-batches";

type Batch = Pick<PaintBatch, "createTime" | "lastTime" | "v" | "c">;

const shareOf = ({ v }: Batch) => Math.floor(v * 100) / 100;

const maxPaintedScreens = 4;
/** Batches are alike when their areas differ by less than this share; more of them in a row are an animation. */
const alikeChange = 0.5;
const maxAlikeBatches = 6;

/** Has the page painted far more than a screen, or the same amount over and over? Its first two batches don't count. */
export function hasSettled(batches: Batch[]) {
  let area = 0;
  let alike = 0;
  for (let position = batches.length - 1; position >= 2; position--) {
    const newer = shareOf(batches[position]!);
    const older = shareOf(batches[position - 1]!);
    const change = older && Math.abs(newer - older) / older;
    area += Math.min(newer, 1);
    alike = change < alikeChange ? alike + 1 : 0;
    if (area > maxPaintedScreens || alike > maxAlikeBatches) return true;
  }
  return false;
}

/** From which batch on the page only repeats itself, by the batches' shares of the screen; else the last one. */
export type StablePosition = (shares: number[]) => number;

const stableTolerance = 0.1;
const minStableSteps = 3;

export const stableByNeighbours: StablePosition = (shares) => {
  const last = shares.length - 1;
  const isLikePrevious = (at: number) =>
    Math.abs(shares[at]! - shares[at - 1]!) < stableTolerance * shares[at]!;
  let position = last;
  while (position > 0 && isLikePrevious(position)) position--;
  return position > 0 && last - position >= minStableSteps ? position : last;
};

export const stableByAverage: StablePosition = (shares) => {
  const last = shares.length - 1;
  // The last share counts twice.
  let joined = shares[last]!;
  let sum = joined;
  for (let position = last, count = 1; position > 0; position--, count++) {
    const average = sum / count;
    if (joined - average > stableTolerance * average) return count > minStableSteps ? position : last;
    joined = shares[position]!;
    sum += joined;
  }
  return last;
};

/** A batch that begins this soon after a round's time belongs to that round. */
const groupingWindowMs = 200;
/** A round is insignificant below this share of the screen, in all or for each of its batches. */
const minRoundShare = 0.02;
const minBatchShare = 0.01;
const maxInsignificantRounds = 3;

/** When the last round of painting ended that mattered, and how many elements the page had then. */
export function firstScreenPoint(batches: Batch[], stablePosition: StablePosition) {
  const stable = stablePosition(batches.map(shareOf));
  let remaining = stable > 0 ? batches.slice(0, stable + 2) : batches;
  const points: { time: number; domSize: number }[] = [];
  let insignificant = 0;
  while (remaining.length) {
    const { point, isSignificant, later } = groupRound(remaining);
    remaining = later;
    points.push(point);
    insignificant = isSignificant ? 0 : insignificant + 1;
    if (insignificant === maxInsignificantRounds) {
      points.splice(-insignificant);
      break;
    }
  }
  const last = points.length - 1;
  return points[last >= insignificant ? last - insignificant : last];
}

/** Joins the first batch with those that follow it closely. Its significance is that of all that remains. */
function groupRound(batches: Batch[]) {
  let { lastTime: time, c: domSize } = batches[0]!;
  let area = 0;
  const later: Batch[] = [];
  for (const batch of batches) {
    area += batch.v;
    if (batch.createTime <= time + groupingWindowMs) {
      time = Math.max(time, batch.lastTime);
      domSize = Math.max(domSize, batch.c);
    }
    if (batch.lastTime > time) later.push(batch);
  }
  const isSignificant = area >= minRoundShare && area / batches.length >= minBatchShare;
  return { point: { time, domSize }, isSignificant, later };
}
