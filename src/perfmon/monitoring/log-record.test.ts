/*
 * Checks that cleanLogRecord leaves harmless values alone, even one of some 800,000 characters,
 * and empties a token's value but keeps its name.
 */
import { expect, test } from "vitest";
import { API, cleanLogRecord, MAINDOC, RESERR } from "./log-record";

test("a record without secrets has its addresses, paths and long fields as they were", () => {
  const record = {
    category: API,
    w_res: "/api/session/3f2504e04f89/getUserInfoV2",
    w_xpath: "body > li.ticket > a.pic-1 > img",
    w_bl1: JSON.stringify(`<p title="${"tea ".repeat(200_000)}">`),
  };
  expect(cleanLogRecord(record)).toEqual(record);
  const markup = cleanLogRecord({
    category: MAINDOC,
    bl1: JSON.stringify(`${record.w_bl1}<p data-token="x">`),
  });
  expect(JSON.parse(String(markup.bl1))).toBe(`${record.w_bl1}<p data-token="">`);
  // Only an API record's address also goes through cleanCallUrl; both categories must come out
  // alike.
  for (const category of [API, RESERR])
    expect(cleanLogRecord({ category, w_res: "/a.png?token=x" }).w_res).toBe("/a.png?token=");
});
