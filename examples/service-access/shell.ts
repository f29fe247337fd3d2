/*
 * Builds a page that is empty but for its scripts. Their order matters: the libraries bring the
 * require that the inline script configures, and the scenarios come last, when main is there to be
 * filled.
 */
import { examplePage } from "../layout.ts";
import styles from "./scenarios.css?inline";

export const page = examplePage({
  title: "Service access",
  about: "Call the API gateway as a visitor's page does, and watch each way that a request can take.",
  path: "/service-access",
  content: ({ scripts, seed, inline }) => ({
    styles,
    body: `<main id="scenarios"></main>
<script src="${scripts("breezel", "rozadere", "gatx", "login", "mini-login-embedder")}"></script>
<script>require.config(${inline(seed(["@orvq/pcom-gatx/index"]))})</script>
<script src="${scripts("service-access")}"></script>`,
  }),
});
