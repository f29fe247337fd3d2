// One line of dark text.
import { h, View } from "../../../platform/components";
import { createFloorTitle } from "./floor-title";
import { type FloorTitleProps, themeStyle } from "./title-content";
import { centred, forThisBrowser, heading, type TitleStyles, textBlock } from "./title-styles";

/**
 * justifyContent has to follow the centred spread, or its "center" would win and the text would
 * leave the left edge.
 */
const plainStyles: TitleStyles = {
  bar: { ...centred, justifyContent: "flex-start", width: 750, height: 62 },
  textBlock: { ...textBlock, alignItems: "center", paddingLeft: 18 },
  title: { fontSize: 36, lineHeight: "48rpx", color: "#000", fontWeight: "bold", textAlign: "left" },
};

/**
 * Reads neither subtitle, image nor link from the content, so a title set up as an image still
 * shows its text. An empty title gets no heading role, which spares screen readers a heading
 * without words.
 */
export const FloorTitle = createFloorTitle(({ title, id, appearHandlers }, props: FloorTitleProps) => {
  const styles = forThisBrowser(plainStyles);
  return (
    <View id={id} style={{ ...styles.bar, ...themeStyle(props, "floorTitleBoxStyle") }} {...appearHandlers}>
      <View style={styles.textBlock}>
        <View
          {...(title && heading)}
          style={{ ...styles.title, ...themeStyle(props, "floorTitleTextStyle") }}
        >
          {title}
        </View>
      </View>
    </View>
  );
});

export default FloorTitle;
