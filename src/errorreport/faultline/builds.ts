// Functions, so that a file holds nothing of the builds that it isn't.

import release5622 from "release:faultline2";
import release5125 from "release:faultline2-5.1.25";
import release531 from "release:faultline2-5.3.1";
import release5618 from "release:faultline2-5.6.18";
import release5628 from "release:faultline2-5.6.28";
import type { Build } from "./build";
import { businessBatch } from "./channels/business-batch";
import { nativeLogs } from "./channels/native-logs";
import {
  globalBridgeByContainerToken,
  libBridgeByAppToken,
  libBridgeByContainerToken,
} from "./container/bridge";
import { deviceId, deviceModel, networkType } from "./container/device-info";
import { navigationStartByBrowser, navigationStartByClock } from "./core/clock";
import { watchUnload } from "./core/unload";
import { rejectionRecord, sampledRejectionRecord, untypedRejectionRecord } from "./errors/error-records";
import { stableByAverage, stableByNeighbours } from "./estimator/first-screen-point";
import { olderPageFields, pageFields } from "./fields/page-fields";
import { detectorFlow } from "./page-view/detector-flow";
import { estimatorFlow } from "./page-view/estimator-flow";
import { businessReports, olderCustomReport } from "./reporter/business-reports";
import { filterOperations, markUpdates, modeOperations } from "./reporter/later-operations";
import { delayedPush, immediatePush, oldestPush } from "./reporter/push-rules";
import { backtracePaint, browserPaint } from "./uploads/browser-paint";
import { withCommonFields, withConfig } from "./uploads/upload-forms";
import { whiteScreenCheck } from "./white-screen";

/** The one that our pages load. */
export const build5622 = (): Build => ({
  version: release5622,
  navigationStart: navigationStartByClock,
  pageFields,
  findBridge: libBridgeByAppToken,
  deviceQueries: [networkType, deviceModel, deviceId],
  push: delayedPush,
  rejectionRecord,
  upload: { query: withConfig, limitsEncodedLength: true, hasFirstScreen: true },
  operations: [filterOperations, markUpdates, modeOperations, businessReports, nativeLogs],
  features: [
    watchUnload,
    businessBatch,
    detectorFlow({ version: "20221109", describesItself: true }),
    browserPaint,
  ],
  hasModes: true,
});

/**
 * Spreads a fresh `build5622()` and replaces `features` as a whole. A feature added to that
 * build's list therefore doesn't arrive here and has to be added to this list too, while changes
 * to its other members carry over.
 */
export const build5628 = (): Build => ({
  ...build5622(),
  version: release5628,
  features: [
    watchUnload,
    businessBatch,
    detectorFlow({ version: "20221221", describesItself: true }),
    browserPaint,
    whiteScreenCheck,
  ],
});

/**
 * Each member named here replaces the inherited one entirely: `upload` has no `hasFirstScreen`
 * because the object isn't merged, and without the `deviceId` query `device.utdid` stays empty.
 * `hasModes` and the operations still come from `build5622`. The navigation start is the browser's
 * own note, so setting the device's clock later doesn't move it.
 */
export const build5618 = (): Build => ({
  ...build5622(),
  version: release5618,
  navigationStart: navigationStartByBrowser,
  // The spread must come first, or the page's referrer would win over `undefined`. The key itself
  // stays in the record.
  pageFields: () => ({ ...pageFields(), referrer: undefined }),
  deviceQueries: [networkType, deviceModel],
  upload: { query: withConfig, limitsEncodedLength: true },
  features: [watchUnload, businessBatch, detectorFlow({ version: "20220812" }), browserPaint],
});

/**
 * Shared by the two builds below; `build5622` and the builds spread from it set no prefix.
 */
const olderMessagePrefix = "faultline上报方法";

/**
 * Spreads no other build, so a change to `build5622` doesn't reach it. Its bridge test looks for
 * the container's token instead of an app version: with the user agent "Android 14 Breezel/9.1.0"
 * this build finds `window.lib.breezel`, where `libBridgeByAppToken` returns nothing.
 */
export const build531 = (): Build => ({
  version: release531,
  navigationStart: navigationStartByBrowser,
  pageFields: olderPageFields,
  findBridge: libBridgeByContainerToken,
  deviceQueries: [networkType, deviceModel],
  push: immediatePush,
  rejectionRecord: sampledRejectionRecord,
  upload: { query: withConfig },
  operations: [filterOperations, markUpdates, olderCustomReport],
  features: [estimatorFlow({ stablePosition: stableByNeighbours }), backtracePaint],
  messagePrefix: olderMessagePrefix,
});

/** Pages get it in one combo with the login library and the analytics loader. */
export const build5125 = (): Build => ({
  version: release5125,
  navigationStart: navigationStartByBrowser,
  // Stands before the spread because the order of the keys is the order of sending. It is read
  // anew on each call, and is undefined while the page has no `TESSEL`.
  pageFields: () => ({ tesselVersion: window.TESSEL?.version, ...olderPageFields() }),
  findBridge: globalBridgeByContainerToken,
  deviceQueries: [networkType],
  push: oldestPush,
  rejectionRecord: untypedRejectionRecord,
  upload: { query: withCommonFields },
  operations: [olderCustomReport],
  features: [estimatorFlow({ stablePosition: stableByAverage, descends: true }), backtracePaint],
  keepsFirstMark: true,
  messagePrefix: olderMessagePrefix,
});
