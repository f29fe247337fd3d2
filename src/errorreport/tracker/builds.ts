import release433 from "release:tracker";
import release400 from "release:tracker-4.0.0";
import { resourceUrl, sourceOnly } from "./resource-url";

/** What sets one build of the tracker apart from the other. */
export interface TrackerBuild {
  version: string;
  /** It knows the options `useSendBeacon` and `fetchCallBack`. */
  hasTransportOptions?: true;
  /** Without a document it neither sends nor runs plugins. Plugins run after the handlers, and only with a pid. */
  isWebOnly?: true;
  /** Also rejections whose reason has no message. */
  recordsAllRejections?: true;
  /** Debug notices show more than their first argument. */
  printsDetails?: true;
  resourceUrl(element: Element): unknown;
}

export const build433: TrackerBuild = {
  version: release433,
  hasTransportOptions: true,
  printsDetails: true,
  resourceUrl,
};

/** On the verification pages. */
export const build400: TrackerBuild = {
  version: release400,
  isWebOnly: true,
  recordsAllRejections: true,
  resourceUrl: sourceOnly,
};
