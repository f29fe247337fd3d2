import release from "release:@orvq/universal-tracker@3/index-es6";
import {
  applySampling,
  type ReportStep,
  toErrorReporter,
  toMiniProgramHost,
  toMiniProgramHostSecurely,
  toNativeEngine,
  toPageLogger,
  toPageLoggerAsIs,
} from "./report-steps";

/** What sets one build of the universal reporter apart from the others. */
export interface ReporterBuild {
  version: string;
  /** The URLs that it composes are not lower-cased. */
  keepsCase?: true;
  /** The limit on reports holds for web pages only; otherwise everywhere. */
  limitsWebOnly?: true;
  /** A type of the caller's own shows in the URLs that it composes. */
  namesCustomTypes?: true;
  /** `setConfig` takes a `pid` for all records. */
  takesPid?: true;
  /** It can't reach the native engine, and never says that it runs there. */
  isWebOnly?: true;
  /** Tried in this order until one has handled the record. */
  steps: ReportStep[];
}

const currentVersion = `vyzq-tracker/${release}`;
const olderVersion = "vyzq-tracker/2.2.9";

/** The module that page modules and service clients require. */
export const moduleBuild: ReporterBuild = {
  version: currentVersion,
  limitsWebOnly: true,
  steps: [toErrorReporter, applySampling, toNativeEngine, toPageLogger, toMiniProgramHost],
};

/** Inside the merchant site's page script. */
export const webBuild: ReporterBuild = {
  version: currentVersion,
  limitsWebOnly: true,
  namesCustomTypes: true,
  takesPid: true,
  isWebOnly: true,
  steps: [toErrorReporter, applySampling, toPageLogger, toMiniProgramHost],
};

/** Inside the content pages' script, which puts its operations on their analytics wrapper. */
export const contentPageBuild: ReporterBuild = {
  version: currentVersion,
  namesCustomTypes: true,
  takesPid: true,
  isWebOnly: true,
  steps: [toErrorReporter, applySampling, toPageLogger, toMiniProgramHostSecurely],
};

/** Inside the code tracker's module for the native engine. */
export const nativeTrackerBuild: ReporterBuild = {
  version: olderVersion,
  keepsCase: true,
  limitsWebOnly: true,
  steps: [applySampling, toNativeEngine, toPageLoggerAsIs, toMiniProgramHost],
};

/** Inside the page components' gateway wrapper and the content pages' script. */
export const olderBuild: ReporterBuild = {
  version: olderVersion,
  keepsCase: true,
  steps: [applySampling, toPageLoggerAsIs, toMiniProgramHost],
};
