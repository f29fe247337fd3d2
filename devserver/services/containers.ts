import { join } from "node:path";
import { Compiler } from "../../build/compile.ts";
import { root } from "../../build/paths.ts";
import { assetsHost } from "../../src/shared/settings/cdn.ts";
import { sessionCookies } from "../account/session.ts";
import { containerOf, containers } from "../containers/containers.ts";
import { answerCall } from "../gateway/api.ts";
import { refuse } from "../gateway/refusals.ts";
import { visitorOf } from "../gateway/visitor.ts";
import type { Marketplace } from "../marketplace.ts";
import type { Answer, Call, Service } from "../service.ts";
import { service as pages } from "./pages.ts";

/** Where the hybrid layer looks for an app's own operations. Here one script serves for all apps. */
const hybridOperations = /^\/hybrid\/api\/[\d.]+\/platform\/\w+-bridge\.js$/;

/**
 * Shows pages as the group's apps do: with the container's objects, which come before any script of the page.
 * Stands before the content host and the plain pages, as services are asked in the order of their names.
 */
export const service: Service = {
  hosts: ["*"],
  async handle(call, marketplace) {
    const { hostname, pathname, searchParams } = call.url;
    const [, what, detail] = /^\/-\/container\/([\w-]+)(?:\/(.*))?$/.exec(pathname) ?? [];
    if (what) return answerContainer(what, detail, call, marketplace);
    if (hostname === assetsHost && hybridOperations.test(pathname)) return script("hybrid-operations");

    const name = containerOf(searchParams, call.headers["user-agent"]);
    const page = name && (await pages.handle(call, marketplace));
    if (!page) return undefined;
    const objects = `<script src="/-/container/${name}"></script>`;
    return { ...page, body: String(page.body).replace(/<script\b/, `${objects}\n$&`) };
  },
};

/** Does for a container's page objects what the real app does by itself. */
async function answerContainer(
  what: string,
  detail: string | undefined,
  call: Call,
  marketplace: Marketplace,
): Promise<Answer | undefined> {
  if (what in containers) return script(what);
  if (what === "log") return { ...marketplace.records.take(call), type: "json", body: "{}" };
  const data = JSON.parse(call.body);
  if (what === "sign-in") {
    return json({}, { "set-cookie": sessionCookies(call, marketplace, data.nick) });
  }
  if (what !== "gateway" || !detail) return undefined;
  const { api, v, params } = data;
  const refusal = call.refusal && refuse(call.refusal, String(call.headers.referer ?? ""), params ?? {});
  if (refusal) return json({ api, v, ret: [refusal.ret], data: refusal.data });
  return json(await answerCall(data, { ...visitorOf(call), params: params ?? {} }));
}

const json = (value: unknown, headers?: Answer["headers"]) => ({
  type: "json",
  body: JSON.stringify(value),
  headers,
});

const compiler = new Compiler();

/** What runs on the page, from the file of that name. */
async function script(name: string): Promise<Answer> {
  const entry = join(root, "devserver", "containers", "page", `${name}.ts`);
  const item = { kind: "script", id: name, release: "1.0.0", file: name, entry } as const;
  return { type: "js", body: (await compiler.compile(item, [])).code };
}
