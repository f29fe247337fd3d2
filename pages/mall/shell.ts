/*
 * Gathers the mall's page shells in one table, keyed by page.
 */
import { activityPage } from "./shell/activity.ts";
import { homePage } from "./shell/home.ts";
import { loginPage } from "./shell/login.ts";

export const pages = { "mall-home": homePage, "mall-activity": activityPage, "mall-login": loginPage };
