/*
 * Loading this script installs the newer build's client as `window.lib.gatx`.
 */
import { newerBuild } from "../builds";
import { installGateway } from "../client";

installGateway(newerBuild);
