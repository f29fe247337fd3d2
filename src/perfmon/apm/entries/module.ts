import { install } from "../install";

export const client = install();
export const { init, setUserConfig, captureException } = client;
