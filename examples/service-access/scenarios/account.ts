/*
 * Lists what a visitor can do with an account: sign in because a request needs it, ask who is
 * signed in, use the small sign-in frame, and sign out. The first goes through gatewayScenario;
 * the others call the login library on window or the embedder directly.
 */
import type { MiniLoginEmbedder } from "../../../src/service/login/frame/embedder";
import { element } from "../../../src/shared/markup";
import { smallSignInHost } from "../../../src/shared/settings/account";
import { asRecord } from "../../../src/shared/values/objects";
import { gatewayScenario } from "./gateway";
import type { Scenario } from "./scenario";

const api = "gatx.user.getUserSimple";

export const accountScenarios: Scenario[] = [
  gatewayScenario({
    title: "Sign-in",
    about: "The session has expired: the sign-in page opens, and the request goes out again.",
    api,
    params: { needLogin: true },
    fault: { refusal: "sessionExpired", times: 1 },
  }),
  {
    title: "Who is there?",
    about: "Asks the gateway; nobody has to sign in for that.",
    run: async () => {
      // A failed lookup counts as an empty nick, so it reads "Nobody is signed in" and not as an
      // error.
      const nick = await window.lib!.login!.getUserNickAsync!().catch(() => "");
      return nick ? `${nick} is signed in` : "Nobody is signed in";
    },
  },
  {
    title: "Small sign-in page",
    about: "A frame in the page, which asks for its size and tells what happens in it.",
    run: (log, place) =>
      new Promise((resolve) => {
        // A second run replaces the frame of the first, so there is one at most.
        place.querySelector(".frame")?.remove();
        const target = element("div", { class: "frame" });
        place.append(target);
        const embedder: MiniLoginEmbedder = new window.MiniLoginEmbedder!();
        // The listener is added before init starts the frame, so that early messages aren't
        // missed.
        embedder.addEvent("onMessage", (message) => {
          log(`The frame says ${JSON.stringify(message)}`);
          // Messages without a resultCode, such as those about size, are only logged. The scenario
          // stays open until one has it.
          if (asRecord(message).resultCode) resolve("Signed in");
        });
        const iframeUrl = `${location.protocol}//${smallSignInHost}/littleLogin/littleLogin.htm`;
        embedder.init({ targetId: target, iframeUrl });
      }),
  },
  {
    title: "Sign out",
    about: "The page leaves for the account service and comes back.",
    // The page is about to leave, so the promise never settles and no result is shown.
    run: () => {
      window.lib!.login!.goLogout!();
      return new Promise(() => {});
    },
  },
];
