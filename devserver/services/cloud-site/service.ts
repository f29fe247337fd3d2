import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import {
  diagnosisScriptPath,
  pageConfigHost,
  pageConfigServiceId,
} from "../../../src/shared/settings/cloud.ts";
import { corsHeaders, file, json, type Service } from "../../server/api.ts";

/** The selector of each page's mark element, by the page's spm. */
export class PageMarks extends Map<string, string> {}

/** What the script of the cloud's marketing site asks for. Its records go to the log store. */
export const service: Service = {
  routes: [
    {
      host: pageConfigHost,
      path: `/rest/${pageConfigServiceId}.pageconfig/get`,
      handle(request, marketplace) {
        const headers = corsHeaders(request);
        const { spm = "" } = request.query;
        if (!spm.includes("."))
          return json({ message: "spm must be <site>.<page>." }, { status: 400, headers });
        const target = marketplace.state(PageMarks).get(spm);
        return json({ config: target ? { monitor: { pcp: { target } } } : {} }, { headers });
      },
    },
    {
      host: assetsHost,
      path: diagnosisScriptPath,
      handle: (request) =>
        file("./diagnosis.js", import.meta.url, { headers: corsHeaders(request), verbatim: true }),
    },
  ],
};
