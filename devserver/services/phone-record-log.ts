import { phoneRecordLogHost } from "../../src/shared/settings.ts";
import type { Service } from "../service.ts";

/** The page logger's collector for phones. */
export const service: Service = {
  hosts: [phoneRecordLogHost],
  handle: (call, { records }) => records.take(call),
};
