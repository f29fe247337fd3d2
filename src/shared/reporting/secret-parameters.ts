import { decodeSafely } from "../urls/query";
import { encodeText } from "../values/text-encoding";
import { isSecret } from "./secret-names";

/** URLs in URLs. */
const maxEncodings = 8;

/**
 * A URL without the values of its secret parameters, nor of those of the URLs in it: for scripts that log nothing else,
 * and are smaller than all of `credential-removal.ts`.
 */
export const withoutSecretParameters = (url: string, encodings = maxEncodings): string =>
  url.replace(/([?&#][^?=&#]*)=([^?&#]*)/g, (pair, name: string, value: string) => {
    if (!encodings || isSecret(name, value)) return `${name}=`;
    const plain = decodeSafely(value);
    const clean = withoutSecretParameters(plain, encodings - 1);
    return clean === plain ? pair : `${name}=${encodeText(clean)}`;
  });
