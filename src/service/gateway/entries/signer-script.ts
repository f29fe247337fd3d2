/*
 * Loading this script installs the client that also signs request URLs.
 */
import { signerBuild } from "../builds";
import { installGateway } from "../client";

installGateway(signerBuild);
