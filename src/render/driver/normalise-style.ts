import { flattenStyle, type Style, type StyleRecord } from "../../platform/components";

/** One flat style out of what page modules hand over, with a word to their authors where it had to be put right. */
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
    flat.height = `${Number(height.split("rem")[0]) * 100}rpx`;
  }
  if (Number(lineHeight) > 5) {
    console.warn(
      `[lineHeight 样式异常]：${lineHeight}，请使用标准的行高定义方式，例如 line-height:1 或者 line-height: 30rpx`,
    );
    flat.lineHeight = `${lineHeight}rpx`;
  }
  return flat;
}
