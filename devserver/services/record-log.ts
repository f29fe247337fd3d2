import { phoneRecordLogHost, recordLogHost } from "../../src/shared/settings/analytics.ts";
import type { Service } from "../service.ts";

/** Takes the page logger's clicks, exposures and other records, each at the path that its logkey names. */
export const service: Service = {
  hosts: [recordLogHost, phoneRecordLogHost],
  handle: (call, { records }) => records.take(call),
};
