// biome-ignore lint/suspicious/noImportCycles: the example is about a cycle
import { hen } from "./hen.ts";

export const egg = () => "egg";

export const eggSays = () => `The ${egg()} has a ${hen()}.`;
