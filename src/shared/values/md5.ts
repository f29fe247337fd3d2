/*
 * Pads the text's bytes into blocks of sixteen 32-bit words, then mixes each block into a
 * four-word state that carries over to the next, so blocks must run in order.
 */
import { encodeText } from "./text-encoding";

const rotations = [7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21];
const sines = Array.from({ length: 64 }, (_, step) => (Math.abs(Math.sin(step + 1)) * 2 ** 32) | 0);

/** The MD5 digest (RFC 1321) of a string's UTF-8 bytes, as 32 lower-case hexadecimal digits. */
export function md5(text: string) {
  // Each character now holds one byte, which `charCodeAt` below relies on.
  const bytes = unescape(encodeText(text));
  const { length } = bytes;
  // Leaves room for the 0x80 marker and eight bytes of length: 55 bytes give one block, 56 give
  // two.
  const words = new Int32Array((((length + 8) >> 6) + 1) * 16);
  // Shift counts work modulo 32, so `at * 8` places bytes 0 to 3 of each word lowest first.
  for (let at = 0; at < length; at++) words[at >> 2]! |= bytes.charCodeAt(at) << (at * 8);
  words[length >> 2]! |= 0x80 << (length * 8);
  words[words.length - 2] = length * 8;

  const state = [0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476];
  for (let block = 0; block < words.length; block += 16) {
    let [a, b, c, d] = state as [number, number, number, number];
    for (let step = 0; step < 64; step++) {
      // No arrays in here: a page signs its first request before it shows anything.
      const round = step >> 4;
      let mix = (b & c) | (~b & d);
      let word = step;
      if (round === 1) {
        mix = (b & d) | (c & ~d);
        word = 5 * step + 1;
      } else if (round === 2) {
        mix = b ^ c ^ d;
        word = 3 * step + 5;
      } else if (round === 3) {
        mix = c ^ (b | ~d);
        word = 7 * step;
      }
      // The mask wraps the word index within the block: step 16 gives 81, hence word 1.
      const sum = (a + mix + sines[step]! + words[block + (word & 15)]!) | 0;
      const by = rotations[round * 4 + (step & 3)]!;
      a = d;
      d = c;
      c = b;
      b = (b + ((sum << by) | (sum >>> (32 - by)))) | 0;
    }
    for (const [at, value] of [a, b, c, d].entries()) state[at] = (state[at]! + value) | 0;
  }
  let digest = "";
  for (let at = 0; at < 16; at++) {
    digest += ((state[at >> 2]! >> (at * 8)) & 255).toString(16).padStart(2, "0");
  }
  return digest;
}
