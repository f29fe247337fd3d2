/*
 * Creates the marketplace's environment step, whose cached answers live in this one instance.
 */
import { marketplaceEnv } from "../../environment/builds";
import { createEnvStep } from "../../environment/env-step";

export default createEnvStep(marketplaceEnv);
