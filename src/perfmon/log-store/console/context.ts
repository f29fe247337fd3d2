import { globalsByName } from "../../../shared/runtime";
import { readAccount } from "./account";
import { readConsoleConfig } from "./config";
import { readEnvironment } from "./environment";
import { readLanguage } from "./language";

function readContext() {
  const config = readConsoleConfig(globalsByName.NIMBREL_CONSOLE_CONFIG);
  return {
    config,
    environment: readEnvironment(config),
    account: readAccount(config),
    language: readLanguage(config),
  };
}

let context: ReturnType<typeof readContext> | undefined;

/** What the cloud's console says of itself and its visitor; on other pages, defaults and cookies. Read once. */
export const consoleContext = () => (context ??= readContext());
