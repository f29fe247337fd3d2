/**
 * Builds a WAV sound in memory, first the header of 44 bytes and then one byte a sample, and
 * returns an object URL, which holds the data until it is revoked or the page goes.
 */
const rate = 8000;

/** A sound of some seconds as a URL: an A that fades, again and again. */
export function toneUrl(seconds = 6) {
  const samples = seconds * rate;
  const file = new DataView(new ArrayBuffer(44 + samples));
  const text = (at: number, letters: string) => {
    for (let index = 0; index < letters.length; index++) file.setUint8(at + index, letters.charCodeAt(index));
  };
  text(0, "RIFF");
  // Counts what follows this field: 36 more bytes of header and the samples, so 48036 for six
  // seconds.
  file.setUint32(4, 36 + samples, true);
  text(8, "WAVEfmt ");
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, rate, true);
  file.setUint32(28, rate, true);
  file.setUint16(32, 1, true);
  file.setUint16(34, 8, true);
  text(36, "data");
  file.setUint32(40, samples, true);
  for (let at = 0; at < samples; at++) {
    // Falls from 60 towards 0 within each second, 30 at sample 4000, so the bytes stay from 68 to
    // 188 around the silent 128.
    const loudness = 60 * (1 - (at % rate) / rate);
    file.setUint8(44 + at, 128 + loudness * Math.sin((at / rate) * 440 * 2 * Math.PI));
  }
  return URL.createObjectURL(new Blob([file], { type: "audio/wav" }));
}
