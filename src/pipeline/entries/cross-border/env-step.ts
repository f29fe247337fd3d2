/*
 * Binds the shared environment step to the cross-border settings.
 */
import { crossBorderEnv } from "../../builds";
import { createEnvStep } from "../../environment/env-step";

export default createEnvStep(crossBorderEnv);
