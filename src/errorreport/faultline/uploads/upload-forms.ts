import { encodeText } from "../../../shared/values/text-encoding";
import { device, network } from "../container/device-info";
import { wholeNow } from "../core/clock";
import { type LogRecord, withoutEmpty } from "../core/log-record";
import { commonFields } from "../core/page-state";
import { stringify } from "../core/senders";

/** How a build writes the records that bypass `push`: resource timings and the browser's paint times. */
export interface UploadForm {
  /** The upload's own pairs with the fields of the page around them. An override of "" drops its field. */
  query(pairs: string, overrides?: LogRecord): string;
  /** The limit on resource timings holds for them as they are encoded; otherwise for them as they are. */
  limitsEncodedLength?: true;
  /** Resource timings come with the first screen's time. */
  hasFirstScreen?: true;
}

export const withConfig: UploadForm["query"] = (pairs, overrides) => {
  const leading = {
    ...window.Faultline2?._config,
    network: network(),
    deviceModel: device.platform,
    logSeq: wholeNow(),
    // In these records the collector expects the URL encoded twice.
    origin_url: encodeText(location.href),
    ...overrides,
  };
  return `${stringify(withoutEmpty(leading))}&${pairs}`;
};

export const withCommonFields: UploadForm["query"] = (pairs) =>
  `${stringify(withoutEmpty(commonFields))}&${pairs}&logSeq=${wholeNow()}`;
