import {
  applySampling,
  type ReportStep,
  toErrorReporter,
  toMiniProgramHost,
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
  /** Tried in this order until one has handled the record. */
  steps: ReportStep[];
}

/** The module that page modules and service clients require. */
export const moduleBuild: ReporterBuild = {
  version: "vyzq-tracker/3.0.7",
  limitsWebOnly: true,
  steps: [toErrorReporter, applySampling, toNativeEngine, toPageLogger, toMiniProgramHost],
};

/** Inside the page components' gateway wrapper. */
export const olderBuild: ReporterBuild = {
  version: "vyzq-tracker/2.2.9",
  keepsCase: true,
  steps: [applySampling, toPageLoggerAsIs, toMiniProgramHost],
};
