import { consoleContext } from "./console/context";
import { createLoggerFactory } from "./logger";

/** What visitors of these sales channels do must not be stored in mainland China. */
const overseasChannels = ["INTL", "SIN", "JP"];

/** Makes loggers whose records name the console's application, channel, locale and account. */
export function createConsoleLoggerFactory() {
  const { environment, account, language } = consoleContext();
  const { APP_ID, CHANNEL } = environment;
  return createLoggerFactory(
    { APP_ID, channel: CHANNEL, locale: language.LOCALE, uid: account.ID, uidMain: account.ID_MAIN },
    ({ endpoint }) => !(endpoint.startsWith("cn-") && overseasChannels.includes(CHANNEL)),
  );
}

/** The store for the page's environment; `store` in production, and where none is named. */
export function chooseStoreByEnv(store: string, stores: { dev?: string; daily?: string; pre?: string } = {}) {
  const { ENV } = consoleContext().environment;
  return (ENV !== "prod" && stores[ENV]) || store;
}
