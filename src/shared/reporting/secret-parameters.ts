import { decodeSafely } from "../urls/query";
import { isSecret } from "./secret-names";

/**
 * A URL without the values of its secret parameters, also where one names another URL: for scripts that log nothing
 * else, and are smaller than all of `credential-removal.ts`.
 */
export const withoutSecretParameters = (url: string): string =>
  url.replace(/([?&#][^=&#]*)=([^&#]*)/g, (pair, name: string, value: string) => {
    const plain = decodeSafely(value);
    const isClean = !isSecret(name, value) && (plain === value || withoutSecretParameters(plain) === plain);
    return isClean ? pair : `${name}=`;
  });
