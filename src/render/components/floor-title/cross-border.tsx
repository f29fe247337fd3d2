// The cross-border site's title: text or a small image on the left, the subtitle as a link on the right.
import { h, type StyleRecord, View } from "../../../platform/components";
import { systemFontStack } from "../../../shared/settings/fonts";
import { Button } from "../import-base/button";
import { Text } from "../import-base/text";
import { Picture } from "../picture";
import { TrackerLink } from "../tracker-link";
import { createFloorTitle } from "./floor-title";
import type { FloorTitleProps } from "./title-content";
import { centred, heading } from "./title-styles";

export interface CrossBorderTitleProps extends FloorTitleProps {
  /** Of the row. */
  style?: StyleRecord;
  /**
   * Of the text title only; a title image doesn't take it.
   */
  textStyle?: StyleRecord;
}

/**
 * Shared by the link's text and its arrow, so that the two match.
 */
const grey = "rgb(102,102,102)";

/**
 * The row and the button spread centred first, so that their own justifyContent wins over one it
 * may bring.
 */
const styles = {
  row: {
    ...centred,
    justifyContent: "space-between",
    position: "relative",
    boxSizing: "border-box",
    width: "100%",
    height: "48rpx",
    paddingLeft: 24,
    paddingRight: 24,
    marginTop: "6rpx",
    marginBottom: "8rpx",
  },
  image: { position: "relative", marginLeft: "20rpx", width: "auto", height: "48rpx", objectFit: "contain" },
  title: {
    flex: 1,
    paddingLeft: "20rpx",
    fontFamily: systemFontStack,
    fontSize: "34rpx",
    fontWeight: "500",
    letterSpacing: "2rpx",
    color: "rgb(0,0,0)",
    textOverflow: "ellipsis",
  },
  link: { flexShrink: 0, textDecoration: "none" },
  button: {
    ...centred,
    justifyContent: "flex-end",
    fontFamily: systemFontStack,
    fontSize: "24rpx",
    color: grey,
  },
  arrow: { marginLeft: "6rpx", borderColor: grey },
};

/**
 * Only the look is defined here. createFloorTitle reads the title, hides it with its module,
 * announces a module's own title and makes the id and handlers, so this function needs no state
 * and may simply return null.
 */
export const FloorTitle = createFloorTitle((content, { style, textStyle }: CrossBorderTitleProps) => {
  // The handlers must end up on the drawn row, or the page never hears that this title came into
  // view.
  const { title, subTitle, imageUrl, link, elevatorid, id, appearHandlers } = content;
  // A subtitle alone draws nothing. If both image and title exist, the image is shown and the
  // title becomes its alt text.
  if (!imageUrl && !title) return null;
  // The caller's style comes after the row's and overrides it. A subtitle without a link is still
  // drawn, but without the arrow.
  return (
    <View key={`floor-title-${elevatorid}`} id={id} style={{ ...styles.row, ...style }} {...appearHandlers}>
      {imageUrl ? (
        <Picture source={{ uri: imageUrl }} alt={title ?? ""} style={styles.image} />
      ) : (
        <Text {...heading} numberOfLines={1} style={{ ...styles.title, ...textStyle }}>{`${title} `}</Text>
      )}
      {subTitle && (
        <TrackerLink href={link} style={styles.link}>
          <Button style={styles.button} arrowStyle={styles.arrow} hasArrow={!!link}>
            {subTitle}
          </Button>
        </TrackerLink>
      )}
    </View>
  );
});

export default FloorTitle;
