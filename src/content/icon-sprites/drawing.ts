// Icons are drawn on a grid of 32 by 32, which the symbol scales to its view box. A drawing is its paths.

export type Drawings = Record<string, string[]>;

const textColor = "currentColor";

export const filled = (d: string, color = textColor) =>
  `<path d="${d}" fill="${color}" fill-rule="evenodd"/>`;

export const stroked = (d: string, color = textColor, width = 2) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

/** Path data. */
export const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;

/** Path data. */
export function box(x: number, y: number, width: number, height: number, r: number) {
  const corner = (dx: number, dy: number) => `a${r} ${r} 0 0 1 ${dx} ${dy}`;
  const [across, down] = [width - 2 * r, height - 2 * r];
  return `M${x + r} ${y}h${across}${corner(r, r)}v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}v${-down}${corner(r, -r)}z`;
}

export function spriteMarkup(drawings: Drawings) {
  const symbols = Object.entries(drawings).map(
    ([id, paths]) =>
      `<symbol id="${id}" viewBox="0 0 1024 1024"><g transform="scale(32)">${paths.join("")}</g></symbol>`,
  );
  return `<svg>${symbols.join("")}</svg>`;
}
