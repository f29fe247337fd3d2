import type { Service } from "../service.ts";

/** The page shells, each on its own host and path. */
export const service: Service = {
  hosts: ["*"],
  async handle({ url }, { content }) {
    const page = (await content.pages()).find(({ host, path }) => host === url.host && path === url.pathname);
    return page && { type: "html", body: await content.renderPage(page) };
  },
};
