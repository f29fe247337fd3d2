/*
 * Gathers both shells under the names by which they are known.
 */
import { pcWaitPage } from "./shell/pc-wait.ts";
import { verificationPage } from "./shell/verification.ts";

export const pages = { verification: verificationPage, "verification-pc-wait": pcWaitPage };
