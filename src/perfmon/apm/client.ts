import version from "release:kelvapm";
import { asRecord } from "../../shared/values/objects";
import { defaultConfig, mergeConfig } from "./core/config";
import { caught, warn } from "./core/log";
import type { Sdk } from "./core/sdk";
import { describeError } from "./producers/errors";
import { start } from "./start";

export type Client = ReturnType<typeof createClient>;

/** What the commands and the module's exports act on. */
export function createClient() {
  const config = defaultConfig();
  let isStarted = false;
  let sdk: Sdk | undefined;

  const setUserConfig = (update: unknown) => mergeConfig(config, update);

  return {
    version,
    setUserConfig,
    /** Starts the SDK; a second call does nothing. */
    init(options?: unknown) {
      if (isStarted) return;
      isStarted = true;
      setUserConfig(options);
      sdk = caught(() => start(config, asRecord(options)));
    },
    captureException(error: unknown) {
      caught(() => (sdk ? sdk.collect("error", describeError(error), "N") : warn("appKey缺失")));
    },
  };
}
