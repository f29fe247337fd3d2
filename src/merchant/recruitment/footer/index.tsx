/*
 * Shows the closing banner of the recruitment site in Chinese or English, with a button for
 * questions and one for joining. The buttons do little themselves: they click controls of the
 * intention form, found in the document by class, so the two modules share class names and no
 * state. For a flagship page the join button opens an onboarding page instead.
 */
import { h, View } from "../../../platform/components";
import { mallActivityHost } from "../../../shared/settings/mall";
import { hotline } from "../../../shared/settings/merchant";
import { type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { background } from "../../background";
import { isOn } from "../../module-data";
import { controlClasses } from "../intention-form/control-classes";
import { image, openWindow, pageQuery } from "../site";
import "./footer.css";

const zhData = {
  title: "开拓你的中国市场",
  titleTwo: `招商热线：${hotline.domestic}`,
  titleThree: "Lumeria Global未授权任何第三方提供付费的入驻服务，请通过官方渠道直接联系我们",
  left: "入驻咨询",
  right: "立即入驻",
};

/**
 * Typed by the Chinese texts, so a text added to one language and not the other fails the type
 * check.
 */
const enData: typeof zhData = {
  title: "Expand Your Business into China",
  titleTwo: `Merchant Hotline: ${hotline.international}`,
  titleThree:
    "No third-party agency was authorized by Lumeria Global to charge for onboarding services. Please reach out to us through the official channel",
  left: "Q&A",
  right: "Start selling",
};

const flagshipOnboardingUrl = `//${mallActivityHost}/wow/z/import/lmg-vyxa-nohead/rzlc`;

/** The intention form is another module, which a page may lack. */
function clickFormControl(className: string) {
  // Looks the control up at each click, so the form may be rendered after the footer. If it isn't
  // there, nothing happens.
  document.querySelector<HTMLElement>(`.${controlClasses.container} .${className}`)?.click();
}

export default function RecruitmentFooter({ data }: { data: UnknownRecord }) {
  // Just "zh" gives Chinese. A missing `lang` or another value, "zh-CN" included, gives English.
  const isChinese = pageQuery().lang === "zh";
  const { title, titleTwo, titleThree, left, right } = isChinese ? zhData : enData;

  function join() {
    // `isOn` takes the string "false" as off, which a plain truth test would take as on. A missing
    // switch is off as well and leads to the form.
    if (isOn(valueAt(data, "data", "isFlagship"))) openWindow(flagshipOnboardingUrl);
    else clickFormControl(controlClasses.popup);
  }

  return (
    <View className="recruit-footer" lang={isChinese ? "zh-CN" : "en"} style={background(image("footer"))}>
      <h2>{title}</h2>
      <p>{titleTwo}</p>
      <small>{titleThree}</small>
      <hr />
      <button type="button" onClick={() => clickFormControl(controlClasses.consult)}>
        {left}
      </button>
      <button type="button" className="is-filled" onClick={join}>
        {right}
      </button>
    </View>
  );
}
