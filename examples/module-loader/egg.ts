import { hen } from "./hen.ts";

export const egg = () => "egg";

export const eggSays = () => `The ${egg()} has a ${hen()}.`;
