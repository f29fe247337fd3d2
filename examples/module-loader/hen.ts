// biome-ignore lint/suspicious/noImportCycles: the example is about a cycle
import { egg } from "./egg.ts";

export const hen = () => "hen";

export const henSays = () => `The ${hen()} has an ${egg()}.`;
