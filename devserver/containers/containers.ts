/** An app, or a mini-program's host, that shows pages and puts its own objects on them. */
interface Container {
  /** Tells it by a page's user agent. The first container that matches counts. */
  agent: RegExp;
  /** What it adds to the browser's user agent. */
  token: string;
}

/** By the name under which `?as=` asks for them. Each has its page objects in `page/`. */
export const containers = {
  "payment-app": {
    agent: /OrvqApp\(L?CVQ|CoinveraClient/,
    token: "OrvqApp(CVQ/10.3.0) CoinveraClient/10.3.0",
  },
  "mini-program": { agent: /MiniProgram/, token: "MiniProgram" },
  tavrix: { agent: /Tavrix/, token: "OrvqApp(VNDQ/10.30.0) Breezel/8.5.0 Tavrix/1.0" },
  app: { agent: /Breezel\//, token: "OrvqApp(VNDQ/10.30.0) Breezel/8.5.0" },
} satisfies Record<string, Container>;

export type ContainerName = keyof typeof containers;

const names = Object.keys(containers) as ContainerName[];

/** The container that a page is to be shown in: the one that its address names, else the one that asks for it. */
export function containerOf(query: URLSearchParams, userAgent = ""): ContainerName | undefined {
  const wanted = query.get("as");
  return (
    names.find((name) => name === wanted) ?? names.find((name) => containers[name].agent.test(userAgent))
  );
}
