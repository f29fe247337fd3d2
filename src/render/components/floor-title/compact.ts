// The earlier release of the standard title, which component pages carry: smaller, and text only.
import codeTracker from "../../../errorreport/code-tracker/entries/module";
import { compactFloorTitleIcon, floorTitleIcon } from "../../../shared/settings/images";
import { createFloorTitle } from "./floor-title";
import { iconBar } from "./icon-bar";
import { type FloorTitleProps, themeIcon } from "./title-content";
import { centred, forThisBrowser, type TitleStyles, textBlock, whiteText } from "./title-styles";

// Line heights are numbers too: on a PC page, "rpx" would grow with the window while the font stays.
const styles: TitleStyles = {
  bar: { ...centred, width: 750, height: 72 },
  textBlock: { ...textBlock, height: 62, paddingLeft: 24, paddingRight: 24 },
  title: { ...whiteText, fontSize: 30, lineHeight: 42, fontWeight: "bold" },
  subTitle: { ...whiteText, fontSize: 20, lineHeight: 30 },
  icon: { width: 120, height: 48 },
  withSubTitle: {
    bar: { height: 88 },
    title: { fontSize: 28, lineHeight: 38 },
    icon: { width: 160, height: 64 },
  },
};

export const FloorTitle = createFloorTitle(
  (title, props: FloorTitleProps) => {
    const defaultIcon = props.data?.isPlatformBuildIn ? compactFloorTitleIcon : floorTitleIcon;
    return iconBar(title, props, {
      styles: forThisBrowser(styles),
      iconUrl: themeIcon(props) || defaultIcon,
    });
  },
  {
    ignoresClear: true,
    onHide: (moduleId) =>
      codeTracker.tesTrack("data-service-page", ["empty-floor", "error", moduleId, "empty floor"], true),
  },
);

export default FloorTitle;
