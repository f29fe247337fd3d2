/*
 * Checks the checksum and the two message builders. The rate is 1 throughout, so that the lengths
 * of the points decide what is sent.
 */
import { expect, test } from "vitest";
import { crc32 } from "./crc32";
import { fullMessage, maxMessageLength, normalMessage } from "./messages";

const all = () => 1;
const point = (key: unknown, length: number) => [key, "x".repeat(length)];

test.each([
  ["123456789", 0xcbf43926 | 0],
  ["商😀", -1678705068],
])("the checksum of %s is %d", (text, checksum) => {
  expect(crc32(text)).toBe(checksum);
});

test("when four of ten keys fit, each stands for three", () => {
  const queue = Array.from({ length: 10 }, (_, key) => point(key, 400));
  // At a little over 400 characters a record, four fit into 1700 and a fifth doesn't;
  // Math.round(10 / 4) gives 3.
  expect(normalMessage(queue, all).replace(/x/g, "")).toBe("|3;|3;|3;|3");
});

// In the first case 5000 can never fit and is dropped, one 900 goes out, and the second 900 stays
// with the 10 behind it.
test.each([
  [maxMessageLength, [900], 2],
  [Number.POSITIVE_INFINITY, [5000, 900, 900, 10], 0],
])("with room for %d a full queue sends %j and keeps %d", (room, sent, kept) => {
  const queue = [5000, 900, 900, 10].map((length) => point("k", length));
  const { message, rest } = fullMessage(queue, all, room);
  expect(message.split(";").map((record) => record.indexOf("|"))).toEqual(sent);
  expect(rest).toHaveLength(kept);
});
