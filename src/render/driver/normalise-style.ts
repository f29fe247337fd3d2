import { flattenStyle, type Style, type StyleRecord } from "../../platform/components";

const designUnitsPerRem = 100;
/** A larger unitless line height was meant as a length. */
const maxLineHeightFactor = 5;

/** One flat style out of what a page module passes, with a warning for each thing that had to be corrected. */
export function normaliseStyle(style: Style): StyleRecord {
  const flat = flattenStyle(style, (name, value) =>
    console.warn(
      "[样式构建异常]：请使用最新的组件构建器, 不推荐使用 [style1, style2] 的方式组织样式，问题样式：",
      name,
      value,
    ),
  );
  const { height, lineHeight } = flat;
  if (typeof height === "string" && /\drem/.test(height)) {
    console.warn(`[height 样式异常]：${height}，请勿使用 rem 单位`);
    flat.height = `${Number(height.split("rem")[0]) * designUnitsPerRem}rpx`;
  }
  if (Number(lineHeight) > maxLineHeightFactor) {
    console.warn(
      `[lineHeight 样式异常]：${lineHeight}，请使用标准的行高定义方式，例如 line-height:1 或者 line-height: 30rpx`,
    );
    flat.lineHeight = `${lineHeight}rpx`;
  }
  return flat;
}
