import { type ComponentChildren, h, View } from "../../../platform/components";
import { allianceMailbox } from "../../../shared/settings/merchant";
import { background } from "../../background";
import { image } from "../site-data";

interface ScreenProps {
  /** The screen's key, by which the style sheet knows it. */
  path: string;
  title: string;
  children: ComponentChildren;
}

/** The frame of every inner screen. */
export function Screen({ path, title, children }: ScreenProps) {
  return (
    <View className={`alliance-screen is-${path}`} style={background(image("screen"))}>
      <div className="alliance-column">
        <h1>{title}</h1>
        {children}
      </div>
    </View>
  );
}

export function MailboxLine() {
  return (
    <p className="alliance-line">
      <b>联盟邮箱：</b>
      {allianceMailbox}
    </p>
  );
}
