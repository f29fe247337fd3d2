/** An app, or a mini-program's host, that shows pages and puts its own objects on them. */
interface App {
  /** Recognises it in a user agent. The first app that matches counts. */
  pattern: RegExp;
  /** What it adds to the browser's user agent. */
  userAgentToken: string;
}

/** By the name under which `?as=` asks for them. Each has a file of that name in `page/`. */
export const apps = {
  "payment-app": {
    pattern: /OrvqApp\(L?CVQ|CoinveraClient/,
    userAgentToken: "OrvqApp(CVQ/10.3.0) CoinveraClient/10.3.0",
  },
  "mini-program": { pattern: /MiniProgram/, userAgentToken: "MiniProgram" },
  tavrix: { pattern: /Tavrix/, userAgentToken: "OrvqApp(VNDQ/10.30.0) Breezel/8.5.0 Tavrix/1.0" },
  app: { pattern: /Breezel\//, userAgentToken: "OrvqApp(VNDQ/10.30.0) Breezel/8.5.0" },
} satisfies Record<string, App>;

export type AppName = keyof typeof apps;

export const isAppName = (name = ""): name is AppName => Object.keys(apps).includes(name);

export const appOfUserAgent = (userAgent = "") =>
  Object.keys(apps)
    .filter(isAppName)
    .find((name) => apps[name].pattern.test(userAgent));
