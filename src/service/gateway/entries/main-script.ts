/*
 * Loading this script installs the main build's client as `window.lib.gatx`.
 */
import { mainBuild } from "../builds";
import { installGateway } from "../client";

installGateway(mainBuild);
