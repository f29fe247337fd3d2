import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import type { UnknownRecord } from "../../../shared/values/objects";

export type YesNo = "Y" | "N";
export type RecordType = "pv" | "error" | "api" | "perf" | "perf_fcp" | "perf_fid" | "blank";

/** A type's own fields; `delivery/lines.ts` lists them. */
export type Payload = UnknownRecord;

export interface ApmRecord {
  common: {
    t: RecordType;
    page: string;
    /** How often it happened. */
    times: number;
    pv_id: string;
    /** The sizes of the screen and of the viewport: "390x844". */
    sr: string;
    vp: string;
    auto: YesNo;
    ctime: number;
    /** The connection's type. */
    ct?: string;
    /** The rate at which its module is sampled, in percent. */
    sampling?: number;
  };
  log: Payload;
}

export function createRecord(t: RecordType, log: Payload, auto: YesNo, pv_id: string): ApmRecord {
  const { documentElement: root, body } = document;
  const width = window.innerWidth || root.clientWidth || body?.clientWidth || 0;
  const height = window.innerHeight || root.clientHeight || body?.clientHeight || 0;
  return {
    common: {
      t,
      page: withoutSecrets(location.href),
      times: Number(log.times) || 1,
      pv_id,
      sr: `${screen.width}x${screen.height}`,
      vp: `${width}x${height}`,
      auto,
      ctime: Date.now(),
    },
    log,
  };
}
