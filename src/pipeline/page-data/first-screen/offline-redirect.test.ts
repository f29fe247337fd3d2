import { expect, test } from "vitest";
import type { PageInfo } from "../../../pagedata/api";
import { offlineTarget } from "./offline-redirect";

test.each<[PageInfo, string, string | undefined]>([
  [{ pageStatus: "over", offlineUrl: "//next", $act: { offlineUrl: "//act" } }, "", "//next"],
  [{ pageStatus: "over", $act: { offlineUrl: "//act" } }, "", "//act"],
  [{ pageStatus: "over", offlineUrl: "vndq://home" }, "", "vndq://home"],
  [{ pageStatus: "over", offlineUrl: " Java\tScript:alert(1)", $act: { offlineUrl: "//act" } }, "", "//act"],
  [{ pageStatus: "over", $act: { offlineUrl: "javascript:alert(1)" } }, "", "http://www.lumeria.com/"],
  [{ pageStatus: "over" }, "", "http://www.lumeria.com/"],
  [{ pageStatus: "over", ignoreOfflineStatus: true }, "", undefined],
  [{ pageStatus: "over" }, "?zvh_preview=offline", undefined],
  [{ pageStatus: "online", offlineUrl: "//next" }, "", undefined],
])("a page with %j at %j redirects to %s", (pageInfo, url, expected) => {
  expect(offlineTarget({ pageInfo }, url)).toBe(expected);
});
