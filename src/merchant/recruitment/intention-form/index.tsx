import { h, useLayoutEffect, useState } from "../../../platform/components";
import { localStore } from "../../../shared/storage";
import type { UnknownRecord } from "../../../shared/values/objects";
import { chooseData, pageQuery } from "../site";
import { builtInForm } from "./built-in-data";
import { controlClasses } from "./control-classes";
import { readFormSettings } from "./form-data";
import { IntentionFormPopup } from "./popup";
import "./intention-form.css";

const channelKey = "channel";

export default function IntentionFormModule({ data }: { data: UnknownRecord }) {
  const query = pageQuery();
  // The campaign that once brought a visitor gets the credit until another one brings them.
  const [channel] = useState(() => query.channel || localStore.get(channelKey) || "index_popup");
  useLayoutEffect(() => {
    localStore.set(channelKey, channel);
  }, [channel]);

  const settings = readFormSettings(chooseData(data, builtInForm));
  return (
    <div className={controlClasses.container}>
      <IntentionFormPopup {...settings} showSubmit={query.showSubmit} channel={channel} />
    </div>
  );
}

// Outside the scrolling list, in which older iOS would clip the floating controls.
IntentionFormModule.modulePosition = "bottom";
