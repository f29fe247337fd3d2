import { expect, test } from "vitest";
import { spmRecordHost, testSpmRecordHost } from "../../../../shared/settings/payment";
import { collectorOrigin } from "./defaults";

test.each([
  ["www.pay.com", `https://${spmRecordHost}`],
  ["www.pay.de", `https://${spmRecordHost}`],
  ["www.pay.local", `http://${testSpmRecordHost}`],
])("pages of %s report to %s", (hostname, origin) => {
  expect(collectorOrigin(hostname, "pay.de")).toBe(origin);
});
