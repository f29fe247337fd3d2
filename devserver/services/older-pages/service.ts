import { mallActivityHost } from "../../../src/shared/settings/mall.ts";
import { file, type Service } from "../../server/api.ts";

/** What the older pages need beyond page data. */
export const service: Service = {
  routes: [
    {
      host: mallActivityHost,
      path: "/wow/act/14700/building",
      handle: () => file("./not-started.html", import.meta.url),
    },
  ],
};
