import { expect, test } from "vitest";
import { firstScreenPoint, hasSettled, stableByAverage, stableByNeighbours } from "./first-screen-point";

/** Batches with these shares of the screen, one a second, each with ten more elements. */
const everySecond = (...shares: number[]) =>
  shares.map((v, index) => ({ v, createTime: index * 1000, lastTime: index * 1000, c: (index + 1) * 10 }));

test.each([
  ["more than four screens", [0, 0, 1, 9, 1, 9, 0.1], true],
  ["four screens, the first two batches aside", [1, 1, 1, 9, 1, 9], false],
  ["seven batches like the one before", [0.5, ...Array(8).fill(0.1)], true],
  ["six of them", [0.5, ...Array(7).fill(0.1)], false],
])("a page that painted %s has settled: %j, %s", (_, shares, expected) => {
  expect(hasSettled(everySecond(...shares))).toBe(expected);
});

test.each([
  [[1, 0.8, 0.3, 0.3, 0.31, 0.3], 2, 5],
  [[1, 0.8, 0.8, 0.3, 0.3, 0.3], 5, 1],
  [[0.3, 0.3, 0.3, 0.3, 0.3], 4, 4],
  [[1, 1, 1, 0.9, 0.3], 4, 4],
  [[1, 0, 0, 0, 0], 4, 4],
  [[1], 0, 0],
])(
  "the shares %j are stable from %d by their neighbours, from %d by their average",
  (shares, neighbours, average) => {
    expect([stableByNeighbours(shares), stableByAverage(shares)]).toEqual([neighbours, average]);
  },
);

test.each([
  ["the last round", everySecond(1, 0.5), { time: 1000, domSize: 20 }],
  ["the last round before small ones", everySecond(1, 0.5, 0.005, 0.005), { time: 1000, domSize: 20 }],
  [
    "three rounds further back when three small ones end the search",
    everySecond(1, 0.8, 0.6, 0.4, 0, 0, 0),
    { time: 0, domSize: 10 },
  ],
  [
    "the first repetition of a carousel",
    everySecond(1, 0.3, 0.3, 0.3, 0.3, 0.3),
    { time: 2000, domSize: 30 },
  ],
  ["a single small round", everySecond(0.001), { time: 0, domSize: 10 }],
  ["nothing when all rounds are small", everySecond(0.001, 0.001, 0.001), undefined],
  [
    "the end of a slow image, with what was added meanwhile",
    [
      { v: 1, createTime: 0, lastTime: 900, c: 5 },
      { v: 0.001, createTime: 1100, lastTime: 1150, c: 8 },
    ],
    { time: 1150, domSize: 8 },
  ],
])("the first screen is %s", (_, batches, point) => {
  expect(firstScreenPoint(batches, stableByNeighbours)).toEqual(point);
});
