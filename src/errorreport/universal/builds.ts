import {
  drawLots,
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
  /** The addresses that it makes up keep their capitals. */
  keepsCase?: true;
  /** Only web pages stop after 20 reports; otherwise everyone does. */
  onlyPagesStop?: true;
  /** Tried in this order until one has dealt with the record. */
  steps: ReportStep[];
}

/** The module that page modules and service clients require. */
export const moduleBuild: ReporterBuild = {
  version: "vyzq-tracker/3.0.7",
  onlyPagesStop: true,
  steps: [toErrorReporter, drawLots, toNativeEngine, toPageLogger, toMiniProgramHost],
};

/** Inside the page components' gateway wrapper. */
export const olderBuild: ReporterBuild = {
  version: "vyzq-tracker/2.2.9",
  keepsCase: true,
  steps: [drawLots, toPageLoggerAsIs, toMiniProgramHost],
};
