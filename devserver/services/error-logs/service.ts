import { statisticsLogHost } from "../../../src/shared/settings/error-reporting.ts";
import { decodeWithGokey, type RecordFormat, type Service } from "../../server/api.ts";

const format: RecordFormat = {
  decode: decodeWithGokey,
  boilerplate: [
    ..."gmkey gokey logtype screen ua headlessType rtt downlink network overview timeOrigin".split(" "),
    ..."v _version_ _v_type_ uniqId p_sampling maxLogCount noPostAtIOS logSeq".split(" "),
  ],
};

/** The statistics log, which takes the error reporters' records. */
export const service: Service = {
  routes: [
    {
      host: statisticsLogHost,
      path: "/*",
      handle: (request, { records }) => records.collect(request, format),
    },
  ],
};
