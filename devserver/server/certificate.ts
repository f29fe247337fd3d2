import { createHash, generateKeyPairSync, randomBytes, sign, X509Certificate } from "node:crypto";

export interface Certificate {
  /** Both as PEM. */
  key: string;
  cert: string;
  /** What Chromium's `--ignore-certificate-errors-spki-list` takes. */
  publicKeyHash: string;
}

const dayMs = 86_400_000;

// Node makes keys and reads certificates, but writes none. These are the pieces of DER that one takes (RFC 5280).
const tags = { integer: 0x02, bits: 0x03, oid: 0x06, utf8: 0x0c, time: 0x17, sequence: 0x30, set: 0x31 };

function der(tag: number, ...parts: Buffer[]) {
  const content = Buffer.concat(parts);
  const size = content.length;
  const length = size < 0x80 ? [size] : size < 0x100 ? [0x81, size] : [0x82, size >> 8, size & 0xff];
  return Buffer.concat([Buffer.from([tag, ...length]), content]);
}

const sequence = (...parts: Buffer[]) => der(tags.sequence, ...parts);
const oid = (hex: string) => der(tags.oid, Buffer.from(hex, "hex"));
/** As YYMMDDhhmmssZ. */
const time = (ms: number) =>
  der(tags.time, Buffer.from(new Date(ms).toISOString().replace(/^\d\d|[-:T]|\.\d+/g, "")));

const version3 = der(0xa0, der(tags.integer, Buffer.of(2)));
const ecdsaWithSha256 = sequence(oid("2a8648ce3d040302"));
const commonName = oid("550403");

/** A self-signed certificate with a new key, which lives only in this process. */
export function createCertificate(): Certificate {
  const { publicKey, privateKey } = generateKeyPairSync("ec", { namedCurve: "P-256" });
  const publicKeyInfo = publicKey.export({ type: "spki", format: "der" });
  const name = sequence(der(tags.set, sequence(commonName, der(tags.utf8, Buffer.from("localhost")))));
  // Firefox refuses a serial number that it has seen with another key. The leading 1 keeps it positive.
  const serialNumber = der(tags.integer, Buffer.of(1), randomBytes(15));
  const validity = sequence(time(Date.now() - dayMs), time(Date.now() + 90 * dayMs));
  const signed = sequence(version3, serialNumber, ecdsaWithSha256, name, validity, name, publicKeyInfo);
  const signature = der(tags.bits, Buffer.of(0), sign("sha256", signed, privateKey));
  return {
    key: privateKey.export({ type: "pkcs8", format: "pem" }).toString(),
    cert: new X509Certificate(sequence(signed, ecdsaWithSha256, signature)).toString(),
    publicKeyHash: createHash("sha256").update(publicKeyInfo).digest("base64"),
  };
}
