import { h, useLayoutEffect, useState } from "../../../platform/components";
import { Modal } from "../../../platform/components/widgets";
import { closeOnBack } from "../../../shared/cover-history";
import { image, languageInQuery } from "../site";
import { controlClasses } from "./control-classes";
import { IntentionForm, type IntentionFormProps } from "./form";
import type { FormSettings } from "./form-data";
import { recordClick } from "./tracking";

interface PopupProps extends FormSettings {
  showSubmit?: string;
  channel: string;
}

/** The two floating controls, and the modal that the first opens. */
export function IntentionFormPopup({ showSubmit, ...props }: PopupProps) {
  const { popupButton, consult, channel } = props;
  // Each opening has a new, empty form; but Back only puts it aside, with what was typed. A form that has opened by
  // itself is "offered" until somebody types: WebKit's Back skips entries that are older than the first tap or key.
  const [state, setState] = useState<"offered" | "open" | "aside" | "closed">(
    showSubmit === "true" ? "offered" : "closed",
  );
  const visible = state === "offered" || state === "open";
  useLayoutEffect(() => closeOnBack(state === "open", () => setState("aside")), [state]);

  function toggle() {
    recordClick("submit_popup", channel);
    setState(visible ? "closed" : "open");
  }

  return (
    <div className="intention-controls">
      <button type="button" className={controlClasses.popup} aria-haspopup="dialog" onClick={toggle}>
        <img src={image("submit")} alt="" />
        {popupButton.txt}
      </button>
      <a
        className={controlClasses.consult}
        href={consult.consultLink}
        onClick={() => recordClick("askfor", channel)}
      >
        <img src={image("consult")} alt="" />
        {consult.txt}
      </a>
      {state !== "closed" && (
        <FormModal
          {...props}
          visible={visible}
          setVisible={(isOpen) => setState(isOpen ? "open" : "closed")}
        />
      )}
    </div>
  );
}

function FormModal({ visible, ...props }: IntentionFormProps & { visible: boolean }) {
  const { formHeader, formFooter, setVisible } = props;
  // Closing clears the form, and Escape is also pressed to dismiss a browser's suggestions.
  const [isEdited, setEdited] = useState(false);
  const hide = () => setVisible(false);
  function onInput() {
    if (isEdited) return;
    setEdited(true);
    setVisible(true);
  }
  const closeLabel = languageInQuery() === "en" ? "Close" : "关闭";
  return (
    <Modal
      visible={visible}
      label={formHeader.title}
      className="intention-modal"
      closesOnEscape={!isEdited}
      onHide={hide}
    >
      <div className="intention-head">
        <img src={image("logo-white")} alt="Lumeria Global" />
        <button type="button" onClick={hide}>
          <img src={image("cross")} alt={closeLabel} />
        </button>
      </div>
      <div className="intention-body" onInput={onInput}>
        <h2>{formHeader.title}</h2>
        {formHeader.subTitle && (
          <p className="intention-hint">
            <img src={image("tip")} alt="" />
            {formHeader.subTitle}
          </p>
        )}
        <IntentionForm {...props} />
        <Terms {...formFooter} />
      </div>
    </Modal>
  );
}

function Terms({ title, subTitle, linkOne, linkOneText, linkTwo, linkTwoText }: FormSettings["formFooter"]) {
  return (
    <div className="intention-terms">
      {title && <h3>{title}</h3>}
      {subTitle}&nbsp;&nbsp;
      {termsLink(linkOneText, linkOne)}
      &nbsp;&nbsp;
      {termsLink(linkTwoText, linkTwo)}
    </div>
  );
}

/** It opens in a new window, so that reading the terms loses nothing that was typed. */
function termsLink(text: string, url: string) {
  if (!text || !url) return text;
  return (
    <a href={url} target="_blank" rel="noopener">
      {text}
    </a>
  );
}
