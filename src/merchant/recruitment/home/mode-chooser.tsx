/*
 * Lets the visitor pick a cooperation mode and opens the guide page for it. The radios are
 * uncontrolled: native change listeners copy the checked value into the chosenMode ref, and
 * openGuide reads it at the click. A ref is enough, since nothing drawn depends on the choice.
 */
import { h, useLayoutEffect, useRef } from "../../../platform/components";
import { showToast } from "../../../platform/components/widgets";
import { sellerServiceHost } from "../../../shared/settings/merchant";
import { readTexts } from "../../module-data";
import { image, openWindow } from "../site";
import { getIsPre } from "./helpers";
import { Section, type SectionProps } from "./section";

/**
 * The selector below takes this in unquoted, so it must stay a valid CSS identifier.
 */
const radioGroup = "name";
/**
 * The first item is the radio's value and the type sent to the guide; the second is the key of its
 * label in the data.
 */
const modes = [
  ["platform", "inputRadio1"],
  ["straight", "inputRadio2"],
  ["brand", "inputRadio3"],
  ["abroad", "inputRadio4"],
] as const;

export function ModeChooser({ data }: SectionProps) {
  const texts = readTexts(data, "title", "leftTitle", "redioLabel", "select", ...modes.map(([, key]) => key));
  const chosenMode = useRef("");

  // The group is the document's: a button that another module has put into it unchecks ours, so it counts too.
  useLayoutEffect(() => {
    // A layout effect runs once the inputs below are in place, so the query finds them. A button
    // that gets unchecked fires no change event, so listening to ours alone would miss a choice
    // made elsewhere in the group.
    for (const radio of document.querySelectorAll<HTMLInputElement>(`[type=radio][name=${radioGroup}]`)) {
      radio.addEventListener("change", () => {
        if (radio.checked) chosenMode.current = radio.value;
      });
    }
  }, []);

  function openGuide() {
    if (!chosenMode.current) return showToast("请选择模式");
    const host = `${getIsPre() ? "pre-" : ""}${sellerServiceHost}`;
    // With platform chosen on pre-release, the host starts with pre- and the query is
    // ?type=platform.
    openWindow(`//${host}/import_merchants_helper?type=${encodeURIComponent(chosenMode.current)}`);
  }

  return (
    <Section className="recruit-chooser" backdrop="backdrop-dark" title={texts.title}>
      <div className="recruit-chooser-card">
        {texts.leftTitle && <h3>{texts.leftTitle}</h3>}
        <img className="recruit-divider" src={image("divider")} alt="" />
        <fieldset>
          <legend>
            <span>*</span>
            {texts.redioLabel}
          </legend>
          {modes.map(([mode, key]) => (
            <label key={mode}>
              <input type="radio" name={radioGroup} value={mode} />
              &nbsp;{texts[key]}
            </label>
          ))}
        </fieldset>
        <button type="button" onClick={openGuide}>
          {texts.select}
        </button>
      </div>
    </Section>
  );
}
