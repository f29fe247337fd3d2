import type { FallbackOptions, ModuleId, PageDocument, Screen } from "../../pagedata/api";
import type { Step } from "../../service/api";
import type { UnknownRecord } from "../../shared/values/objects";
import type { AbilityContext } from "../engine/ability-context";
import type { HookPayloads } from "../engine/messages";
import type { DataOptions } from "./data-options";
import type { SendRequest } from "./request/page-data-request";

/** Where the builds of the data ability differ. `builds.ts` fills it in. */
export interface DataBuild {
  // Options
  defaultApi(options: DataOptions): string;
  extraParamsOption: "handlerExtraParam" | "extraParamsOfCurrentEnv";
  withPageOverrides?(options: DataOptions, url: string): DataOptions;

  // The request
  /** Further fields for the service; parameters and options win over them. */
  requestFields?: UnknownRecord;
  defaultMethod?: string;
  markRequests?(api?: string): Step;
  send: SendRequest;

  // When it fails
  fallback?: Pick<FallbackOptions, "bottomUrlPrefix" | "keepsTrailingSlash">;
  /** The report of a fallback says which screen of which page it was. */
  detailsFallbackReport?: boolean;
  /** A mini-program's host that can't send requests is treated as a web page. */
  needsHostRequest?: boolean;
  reportFailure?(stage: "request" | "fallback", error: unknown, url: string): void;
  showErrorPage(options: DataOptions): void;

  // The screens
  /** A page can ask to be shown although it has ended. */
  honoursIgnoreOffline?: boolean;
  prefetchOf(screen: PageDocument): Omit<HookPayloads["pageDataAfterFirstScreen"], "hasFailApp">;
  /** The modules that later screens leave out. */
  excludesOf(screen: Screen): (ModuleId | undefined)[];
  /** On a screen with any fallback data, modules without some get an empty `bottomStatus`. */
  marksEveryModule?: boolean;
  whenSecondScreenIsDue(context: AbilityContext, first: PageDocument, onDue: () => void): void;

  // The plugin
  /** How the requests are sent that other abilities make. */
  transportOf(options: DataOptions): { dataType?: string; type?: string };
  /** Failures of those requests become tube errors. */
  reportsPluginFailures?: boolean;
}
