import { readCookie } from "../../../shared/cookies";
import { asArray } from "../../../shared/values/objects";
import { readSettings } from "../../common/errors";
import { editQuery } from "../../common/raw-query";
import { joinedGroupIds } from "../group-ids";
import type { Library } from "../library";

/** What every link and every target carries. */
export function rEvokeParamCommon(library: Library) {
  const { events, pageQuery } = library;
  const encodedGroupIds = () => encodeURIComponent(joinedGroupIds(library) ?? "");

  function fromPage(keys: unknown) {
    const passed: Record<string, string> = {};
    for (const key of asArray(keys).map(String)) {
      const value = pageQuery.get(key);
      if (value) passed[key] = value;
    }
    return passed;
  }

  events.on("setEvokeParam", ({ params }) => {
    const { targetApp, serverParams } = library.request ?? {};
    const cbmq_gid = encodedGroupIds();
    Object.assign(
      params,
      fromPage(targetApp?.protocolPassParams),
      readSettings(targetApp?.fixedParamsJson, "setEvokeParam_JSON.parse"),
      {
        action: "orvq.open.nav",
        module: "h5",
        bootImage: 0,
        cbmq_sid: library.sessionId,
        cbmq_t: Date.now(),
      },
      fromPage(["backURL", "packageName", "appkey"]),
      cbmq_gid && { cbmq_gid },
      serverParams,
      library.protocolParams,
    );
  });

  events.on("determineTargetURL", (url) =>
    editQuery(url, (query) => {
      const groupIds = encodedGroupIds();
      if (groupIds) query.set("cbmq_gid", groupIds);
      const { urlPassParams } = library.request ?? library.config ?? {};
      for (const [key, value] of Object.entries(fromPage(urlPassParams))) query.set(key, value);
    }),
  );
}

export function rLumeriaEquity({ events }: Library) {
  events.on("setEvokeParam", ({ params }) => {
    const track = readCookie("surgelo_track");
    if (track) params.track = track;
  });
}
