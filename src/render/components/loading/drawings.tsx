// The cross-border site's mark, a cat's head.
import { Fragment, h } from "../../../platform/components";

/**
 * Outline makes no use of shadowColor. Filled gives the width to both of its drawings, so the
 * shadow is as wide as the head.
 */
interface DrawingProps {
  width: string;
  color: string;
  shadowColor: string;
}

const head =
  "M24 70Q24 14 62 14Q84 14 104 38Q128 62 160 62H289Q321 62 345 38Q365 14 387 14Q425 14 425 70V226Q425 301 350 301H99Q24 301 24 226Z";
/**
 * An ellipse hanging from its top point at x, 142. The arc ends 0.1 beside its start, since an arc
 * between identical points draws nothing.
 */
const eye = (x: number) => `M${x} 142a26 36 0 1 0 .1 0Z`;
const [leftEye, rightEye] = [eye(138), eye(311)];
const nose = "M201 226H248L224.5 254Z";

export const Outline = ({ width, color }: DrawingProps) => (
  <svg id="lmg-loading-wrapper" viewBox="0 0 479 330" style={{ width }} aria-hidden="true">
    <g transform="translate(15 7)" fill={color}>
      <path id="cat-path" d={head} pathLength={100} fill="none" stroke={color} stroke-width={24} />
      <path d={leftEye} />
      <path d={rightEye} />
    </g>
  </svg>
);

/**
 * Shares the eye's centre: 156 + 22 and 142 + 36 are both 178.
 */
const pupil = (x: number) => `M${x} 156a9 22 0 1 0 .1 0Z`;

/**
 * Under the even-odd rule the eyes and nose become holes in the head, so the pupils need paths of
 * their own to show inside them.
 */
export const Filled = ({ width, color, shadowColor }: DrawingProps) => (
  <>
    <svg id="lmg-cat-header" viewBox="0 0 449.19 315.03" style={{ width }} aria-hidden="true">
      <path d={head + leftEye + rightEye + nose} fill={color} fill-rule="evenodd" />
      <path d={pupil(138)} fill={color} />
      <path d={pupil(311)} fill={color} />
    </svg>
    <svg id="lmg-cat-shadow" viewBox="0 0 34 6" style={{ width }} aria-hidden="true">
      <ellipse cx={17} cy={3} rx={17} ry={3} fill={shadowColor} />
    </svg>
  </>
);
