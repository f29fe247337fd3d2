import seedRelease from "release:sentrel-seed";
import { attempt } from "../../shared/guarded";
import { insertScript } from "../../shared/network/insert-script";
import { assetsHost } from "../../shared/settings/cdn";
import { handlerScriptHosts } from "../../shared/settings/verification";
import { asRecord, asString } from "../../shared/values/objects";
import { maxMessageLength, sendLog } from "../log-beacon";
import { parseWebUrl } from "../page-url";
import { loadErrorMessage } from "./load-error";

interface HandlerProps {
  url?: string;
  /** The response that is to be dealt with. */
  result: unknown;
  validated: object;
  config: { url: string; done(): void; fail(): void };
}

interface Handler {
  handler(props: HandlerProps): unknown;
}

interface Call {
  plugin: string;
  props: HandlerProps;
}

let instance: Handler | undefined;
const queue: Call[] = [];

const constructorName = (plugin: string) => `sentrel${plugin}Handler` as const;

const log = (message: string) =>
  sendLog("sentrel", 1, `${message.slice(0, maxMessageLength)};v:${seedRelease}`);

/** Hands a response to the service's handler script, which the first calls have to wait for. */
export function callHandler(plugin: string, props: HandlerProps) {
  const call = { plugin, props };
  return startOverOnError(call, () => {
    if (instance) return instance.handler(props);
    queue.push(call);
    // Every waiting call loads the script again: the earlier load may have failed.
    const first = queue[0] ?? call;
    const src = scriptUrl(first);
    return insertScript(src, {
      onload: workOffQueue,
      onerror: () => log(loadErrorMessage(src, first.props)),
    });
  });
}

function scriptUrl({ plugin, props }: Call) {
  const { jsPath } = asRecord(props.result);
  const named = typeof jsPath === "string" && jsPath && parseWebUrl(jsPath, location.href);
  if (named && handlerScriptHosts.includes(named.host)) return named.href;
  const folder = window.__sentrel__?.cdnPath || `//${assetsHost}/sd/sentrel/1.1.1/`;
  return `${folder}${constructorName(plugin)}.js`;
}

function workOffQueue() {
  const [first] = queue;
  if (instance || !first) return;
  const handler = startOverOnError(first, () => {
    const Constructor = window[constructorName(first.plugin)];
    if (!Constructor) throw new Error(`${constructorName(first.plugin)} is not defined`);
    return new Constructor();
  });
  if (!handler) return;
  instance = handler;
  for (const call of queue.splice(0)) startOverOnError(call, () => handler.handler(call.props));
}

function startOverOnError<Result>({ plugin, props }: Call, action: () => Result) {
  return attempt(action, (error) => {
    instance = undefined;
    const { message, stack } = asRecord(error);
    log(`handler err，param:${plugin}${JSON.stringify(props)},${asString(message)}${asString(stack)}`);
  });
}

declare global {
  interface Window {
    __sentrel__?: { cdnPath?: string };
    [handlerConstructor: `sentrel${string}Handler`]: (new () => Handler) | undefined;
  }
}
