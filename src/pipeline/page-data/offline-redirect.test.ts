import { expect, test } from "vitest";
import { successorOf } from "./offline-redirect";

test.each<[object, string, string | undefined]>([
  [{ pageStatus: "over", offlineUrl: "//next", $act: { offlineUrl: "//act" } }, "", "//next"],
  [{ pageStatus: "over", $act: { offlineUrl: "//act" } }, "", "//act"],
  [{ pageStatus: "over" }, "", "http://www.lumeria.com/"],
  [{ pageStatus: "over", ignoreOfflineStatus: true }, "", undefined],
  [{ pageStatus: "over" }, "?zvh_preview=offline", undefined],
  [{ pageStatus: "online", offlineUrl: "//next" }, "", undefined],
])("a page with %j at %j gives way to %s", (pageInfo, address, expected) => {
  expect(successorOf({ pageInfo }, address)).toBe(expected);
});
