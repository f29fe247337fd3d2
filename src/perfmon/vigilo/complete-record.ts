import { monitoringHosts } from "../../shared/settings/monitoring";
import { uploadAddress } from "../monitoring/collector-address";
import { contentHash } from "../monitoring/content-hash";
import { fill, type LogRecord, typeOf } from "../monitoring/log-record";
import { readPageFields, readPlace } from "../monitoring/page-fields";
import type { VigiloReporter } from "./reporter";
import { version } from "./version";

/** A record with all that reporter and page have to add; what it says itself counts most. */
export function completeRecord(given: LogRecord, reporter: VigiloReporter) {
  const { spa, log_src, browzo_param, browzo_param_str } = reporter;
  const record = fill(
    {
      wid: reporter._wid,
      type: typeOf(given.category),
      w_cnt: 1,
      w_spa: spa,
      w_frmid: reporter._frmId,
      w_tm: Date.now(),
      log_src,
      sdk_ver: version,
      browzo_param,
    },
    readPageFields(),
    { wk_proc_type: /electron\//i.test(navigator.userAgent) ? "renderer" : undefined },
    given,
    whoReports(given, reporter),
  );
  record._url = uploadAddress(collector(reporter), reporter.bid, record);
  if (!browzo_param) record._url += `&browzo_param_str=${browzo_param_str}`;
  record._hash = contentHash(record);
  return record;
}

/** The hash that the complete record will have. */
export const hashAhead = (given: LogRecord, reporter: VigiloReporter) =>
  contentHash(fill({}, readPlace(), given, whoReports(given, reporter)));

/** For whom and from where a record is sent: its own word, or else the reporter's. */
export function whoReports(given: LogRecord, reporter: VigiloReporter) {
  const { uid, utdid, rel, bid, cid, w_rel = rel, w_bid = bid, w_cid = cid } = given;
  return {
    uid: uid || reporter.uid || reporter._wid,
    utdid: utdid || reporter.utdid,
    w_rel: w_rel || reporter.rel,
    w_bid: w_bid || reporter.bid,
    w_cid: w_cid || reporter.cid || undefined,
  };
}

export function collector({ gateway, cluster }: VigiloReporter) {
  return gateway || `//${monitoringHosts[cluster!] ?? monitoringHosts.cn}`;
}
