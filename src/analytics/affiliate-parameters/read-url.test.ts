/*
 * Checks which parameter sets come out of a URL, in which order, and that their values stay
 * encoded.
 */
import { expect, test } from "vitest";
import { affiliateParameters } from "./read-url";

const page = "https://pages.lumeria.com/sale";

// A name without "=" is no pair: in the sixth row the bare `bc_fl_src` leaves `last` standing,
// which had replaced `first`.
test.each([
  ["?orvq_trackid=t1&zvh_adlume=true&pid=9", [{ orvq_trackid: "t1" }]],
  ["?zvh_adlume=true&pid=9", [{ zvh_adlume: "true", pid: "9" }]],
  ["?zvh_adlume=true", [{ zvh_adlume: "true", pid: "" }]],
  ["?zvh_adlume=TRUE&pid=9", []],
  ["?bc_fl_src=a%20b&orvq_trackid=t1", [{ orvq_trackid: "t1" }, { bc_fl_src: "a%20b" }]],
  ["?bc_fl_src=first&bc_fl_src=last&bc_fl_src#top", [{ bc_fl_src: "last" }]],
  ["?orvq_trackid=t1#top", [{ orvq_trackid: "t1" }]],
  ["&zvh_adlume=true&pid=9", [{ zvh_adlume: "true", pid: "9" }]],
])("%s", (rest, parameters) => {
  expect(affiliateParameters(page + rest)).toEqual(parameters);
});
