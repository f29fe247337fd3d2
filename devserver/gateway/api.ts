import { readdirSync } from "node:fs";
import { join } from "node:path";
import { root } from "../../build/paths.ts";

/**
 * One API of the gateway. Each file in `apis/` exports one as `api` and is found by itself; the types of what
 * goes in and out stand there too, for those who call it.
 */
export interface GatewayApi<Data = any, Result = any> {
  /** Compared without regard to case. */
  name: string;
  /** Only for visitors who are signed in. */
  needsSession?: boolean;
  /** The `data` of the gateway's answer. To refuse, throw a {@link Refused}. */
  answer(data: Data, visitor: Visitor): Result | Promise<Result>;
}

export interface Visitor {
  /** Nothing when the visitor is not signed in. */
  nick?: string;
  cookies: Record<string, string>;
  /** The request's query, or what an app's bridge passed on beside the data. */
  params: Record<string, string>;
}

/** A failure of the gateway: a code and a text joined by "::", and sometimes data. */
export class Refused extends Error {
  constructor(
    readonly ret: string,
    readonly data: object = {},
    readonly rest: object = {},
  ) {
    super(ret);
  }
}

export interface GatewayCall {
  api: string;
  v: string;
  /** JSON text. */
  data: string;
}

/** The gateway's answer to a call that has passed its checks. */
export async function answerCall({ api: name, v, data }: GatewayCall, visitor: Visitor) {
  try {
    const api = (await readApis()).get(name.toLowerCase());
    if (!api) throw new Refused(`FAIL_SYS_API_NOT_FOUND::没有接口 ${name}`);
    if (api.needsSession && !visitor.nick) throw sessionExpired();
    return {
      api: name,
      v,
      ret: ["SUCCESS::调用成功"],
      data: await api.answer(JSON.parse(data || "{}"), visitor),
    };
  } catch (error) {
    if (!(error instanceof Refused)) console.error(error);
    const { ret, data, rest } = error instanceof Refused ? error : new Refused(`FAIL_SYS_ERROR::${error}`);
    return { api: name, v, ret: [ret], data, ...rest };
  }
}

export const sessionExpired = () => new Refused("FAIL_SYS_SESSION_EXPIRED::请先登录");

let apis: Promise<Map<string, GatewayApi>> | undefined;

function readApis() {
  apis ??= (async () => {
    const found = new Map<string, GatewayApi>();
    for (const file of readdirSync(join(root, "devserver", "gateway", "apis"))) {
      const [name, ending] = file.split(/\.(.+)/);
      if (ending !== "ts") continue;
      try {
        const { api } = (await import(`./apis/${name}.ts`)) as { api: GatewayApi };
        found.set(api.name.toLowerCase(), api);
      } catch (error) {
        // The other APIs work all the same.
        console.error(`devserver/gateway/apis/${file} can't be used:`, error);
      }
    }
    return found;
  })();
  return apis;
}
