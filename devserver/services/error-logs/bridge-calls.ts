import { type BridgeCall, type BridgeCalls, bridgeFailure, logCall } from "../apps/page/bridge-calls.ts";

/** Ids of the stage log's phases and stages that are open. The app forgets them with the page. */
const openIds = new Set<unknown>();
let lastId = 0;

function need(isGiven: unknown, what: string) {
  if (!isGiven) throw bridgeFailure("HY_PARAM_ERR", `${what} is missing`);
}

/** Logs a call that opens a phase or a stage, and gives it an id. */
async function open(kind: "phase" | "stage", ...[params, name]: Parameters<BridgeCall>) {
  need(params[`${kind}Name`], "the name");
  await logCall(params, name);
  const id = `${kind}-${++lastId}`;
  openIds.add(id);
  // This plugin responds with JSON, not with an object.
  return JSON.stringify({ [`${kind}ID`]: id });
}

const finish =
  (idField: string): BridgeCall =>
  (params, name) => {
    need(openIds.delete(params[idField]), `an open ${idField}`);
    return logCall(params, name);
  };

/** The app's own logs, and what the error reporter asks about the device. */
export const bridgeCalls: BridgeCalls = {
  app: {
    "BZQSkelvo.startPhase": (params, name) => open("phase", params, name),
    "BZQSkelvo.startStage"(params, name) {
      need(openIds.has(params.phaseID), "an open phaseID");
      return open("stage", params, name);
    },
    "BZQSkelvo.addProperties"(params, name) {
      need(openIds.has(params.stageID ?? params.phaseID), "an open stageID or phaseID");
      return logCall(params, name);
    },
    "BZQSkelvo.finishStage": finish("stageID"),
    "BZQSkelvo.finishPhase": finish("phaseID"),
    "BZQNativeLog.write"(params, name) {
      need(params.event, "event");
      return logCall(params, name);
    },
    "CashoraLog.print_monitor_pageload": logCall,
    "BZQNetwork.getNetworkType": () => ({ type: "WIFI" }),
    "BZQNativeDetector.getModelInfo": () => ({ platform: "Phone15,2" }),
    "VNDQDeviceInfo.getUtdid": () => ({ utdid: "YsimulatedDevice00000001" }),
  },
};
