import { expect, test } from "vitest";
import { spmRecordHost, testSpmRecordHost } from "../../../../shared/settings/payment";
import { collectorOrigin } from "./defaults";

test.each([
  ["https://www.pay.com/", `https://${spmRecordHost}`],
  ["https://www.pay.local/fees?from=www.pay.com", `https://${spmRecordHost}`],
  ["https://www.pay.de/", `https://${spmRecordHost}`],
  ["https://www.pay.local/", `http://${testSpmRecordHost}`],
])("%s reports to %s", (url, origin) => {
  expect(collectorOrigin(url, "pay.de")).toBe(origin);
});
