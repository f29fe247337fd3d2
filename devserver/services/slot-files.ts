/*
 * Answers a JSONP request for one slot with what `answerSlot` gives, marked `bottom`; the
 * callback's name repeats the path, so slot `12` for device `phone` calls
 * `callback_12_device_phone`.
 */
import { slotFallbackHost } from "../../src/shared/settings/page-data.ts";
import { scriptFile } from "../page-data/script-file.ts";
import { answerSlot } from "../page-data/slots.ts";
import type { Service } from "../service.ts";

/** Stored copies of single slots; they are told apart by device. */
export const service: Service = {
  hosts: [slotFallbackHost],
  handle({ url }) {
    const [, id = "", device] = /^\/bottom\/(\w+)\/device=(\w+)\/data\.jsonp$/.exec(url.pathname) ?? [];
    const answer = answerSlot(id);
    return answer && scriptFile(`callback_${id}_device_${device}`, { ...answer, bottom: true });
  },
};
