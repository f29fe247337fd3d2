/*
 * Draws the interface icons and the logos as SVG paths on the grid of 32, keyed by symbol id.
 * Small helpers cover the recurring shapes, and `interfaceIcons` joins both tables into one. The
 * ids are what `<use>` refers to, so renaming one breaks its uses. Within a drawing later paths
 * paint over earlier ones, and closed shapes inside one filled path cut holes, like the two
 * circles in the box of "icon-logo_lumeriajingling-yuanhui".
 */
import { companyLogo, disc, orange, webBadge, white } from "./common-logos";
import { box, circle, type Drawings, filled, stroked } from "./drawing";

/**
 * The radius of 13 and half the line width of 2 make 14, so the ring spans 2 to 30 and stays clear
 * of the edge.
 */
const ring = () => stroked(circle(16, 16, 13));
/**
 * `letters` is path data, not text. The frame runs from 1.5 to 30.5, and half its line width takes
 * it to 0.75 and 31.25, just inside the grid. `undefined` keeps the default colour where only the
 * width is to change.
 */
const badge = (letters: string) => [
  stroked(box(1.5, 8, 29, 16, 3), undefined, 1.5),
  stroked(letters, undefined, 1.7),
];
/**
 * The disc has to come first, or it would cover the sign.
 */
const roundLogo = (color: string, sign: string) => [disc(color), stroked(sign, white)];

/**
 * No colour is given in this table, so these icons take on the text colour around them; the logos
 * bring their own. A stroke as short as "v.1" draws a dot, because the round caps make it as wide
 * as the line.
 */
const controls = (): Drawings => ({
  "icon-a-yonghu_huaban1": [stroked(`${circle(16, 10, 6)}M5 28c0-12 22-12 22 0z`)],
  "icon-a-HOT_huaban1": badge(`M6 12v8m0-4h4m0-4v8${box(13.5, 12, 5, 8, 2.5)}M21.5 12h5M24 12v8`),
  "icon-a-NEW_huaban1": badge("M5.5 20v-8l4.5 8v-8M17 12h-4v8h4m-4-4h3M19.5 12l1.7 8 2-6 2 6 1.7-8"),
  "icon-a-bofang_huaban1": [ring(), filled("M13 10l9 6-9 6z")],
  "icon-a-zanting_huaban1": [ring(), stroked("M13 11v10m6-10v10", undefined, 2.5)],
  "icon-a-youyuanjiao_huaban1": [filled("M0 0a32 32 0 0 0 32 32H0z")],
  "icon-a-zuoyuanjiao_huaban1": [filled("M32 0A32 32 0 0 1 0 32h32z")],
  "icon-tishiwenhao": [ring(), stroked("M12 13a4 4 0 1 1 6 3.5q-2 1-2 2.5m0 4v.1")],
  "icon-a-web_huaban1": [ring(), stroked("M4 12h24M4 20h24M16 3c-8 7-8 19 0 26 8-7 8-19 0-26")],
  "icon-quxiao_huaban1": [stroked("M7 7l18 18m0-18L7 25")],
  "icon-gouxuan": [stroked("M5 17l8 8L27 8")],
  "icon-a-xia_huaban1": [stroked("M6 11l10 10 10-10")],
  "icon-a-shang_huaban1": [stroked("M6 21l10-10 10 10")],
  "icon-a-right_huaban1": [stroked("M11 6l10 10-10 10")],
  "icon-a-left_huaban1": [stroked("M21 6L11 16l10 10")],
  "icon-a-fanganzixun_huaban1": [stroked("M4 5h24v18H15l-6 5v-5H4zM10 11h12m-12 6h8")],
  "icon-a-manyidupingfen_huaban1": [
    stroked("M16 3l4.5 8 9 2-6 7 .8 9-8.3-3.5L7.7 29l.8-9-6-7 9-2zM12.5 19q3.5 3.5 7 0M13.5 15v.1m5 0v-.1"),
  ],
  "icon-a-native_huaban1": [stroked(`${box(8, 3, 16, 26, 3)}M14 25h4M14 11l-2.5 3 2.5 3m4-6l2.5 3-2.5 3`)],
});

/** Our own signs for the engines, frameworks and platforms that the consoles support. */
const logos = (): Drawings => ({
  "icon-logo": companyLogo(),
  "icon-logo_H5": webBadge(orange, white),
  "icon-logo_lumeriajingling-yuanhui": [
    disc("#8c94a1"),
    filled(`${box(7, 11, 18, 12, 6)}${circle(12.5, 17, 1.6)}${circle(19.5, 17, 1.6)}`, white),
    stroked("M16 11V7", white),
  ],
  "icon-logo_kuaiyouxi-wudi": [filled("M19 2L6 18h8l-2 12 14-17h-8z", "#f5455c")],
  "icon-a-bailuyinqing_huaban1": [
    stroked("M28 8l-6-2c-8 0 0 10-3 14-3 3-10 2-15 1 3-6 8-8 13-7M13 22v7m4-7l2 7", "#1b6fd1"),
  ],
  "icon-a-layaAir_huaban1": [stroked("M3 15L29 4l-7 23-7-8zM29 4L15 19v8l3.5-4", "#12a5c9")],
  "icon-a-cocos2dx_huaban1": [
    filled(`M16 2c4 6 11 10 11 17a11 11 0 0 1-22 0C5 12 12 8 16 2z`, "#3b8fd9"),
    stroked("M12 18v2m8-2v2m-7 4q3 2 6 0", white),
  ],
  "icon-a-Flutter_huaban1": [
    filled(
      "M15 16C12 5 2 3 3 10q1 6 7 7c-7 5 0 14 5 3zM17 16c3-11 13-13 12-6q-1 6-7 7c7 5 0 14-5 3z",
      "#35a7f0",
    ),
  ],
  "icon-a-unity_huaban1": [
    stroked("M16 3l11 6.5v13L16 29 5 22.5v-13zM5 9.5L16 16l11-6.5M16 16v13", "#2b3038"),
  ],
  "icon-a-qqxiaochengxu_huaban1": roundLogo("#1e9bf0", `${circle(15.5, 15.5, 6.5)}M18 19l5 4.5`),
  "icon-a-zijietiaodongxiaoyouxixiaochengxu_huaban1": roundLogo("#325ab4", "M8 16h3l3-7 4 14 3-7h3"),
  "icon-a-kuaishouxiaochengxu_huaban1": roundLogo("#ff6a14", `${box(8, 11, 12, 10, 2)}M20 15l5-3v8l-5-3`),
  "icon-a-weixinxiaoyouxi_huaban1": roundLogo(
    "#12a857",
    `${box(6, 11, 20, 11, 5)}M10 16.5h4m-2-2v4m7-3v.1m3 2v.1`,
  ),
  "icon-a-weixinxiaochengxu_huaban1-copy": roundLogo(
    "#12a857",
    "M8 10h16v11h-8l-4 3v-3H8zM13 15.5v.1m6-.1v.1",
  ),
  "icon-a-baiduxiaochengxu_huaban1": roundLogo("#3345e0", `${circle(14.5, 14.5, 5.5)}M19 19l5 5M12.5 14.5h4`),
  "icon-a-coinveraxiaochengxu_huaban1": roundLogo("#1677ff", "M11 8l5 7 5-7m-5 7v9m-5-8h10m-10 4h10"),
});

/**
 * The tables share no id. If they did, the entry from `logos` would win, as it is spread last.
 */
export const interfaceIcons = (): Drawings => ({ ...controls(), ...logos() });
