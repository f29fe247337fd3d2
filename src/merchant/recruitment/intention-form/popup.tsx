import { h, useState } from "../../../platform/components";
import { Modal } from "../../../platform/components/widgets";
import { image, languageInQuery } from "../site";
import { controlClasses } from "./control-classes";
import { IntentionForm } from "./form";
import type { FormSettings } from "./form-data";
import { recordClick } from "./tracking";

interface PopupProps extends FormSettings {
  showSubmit?: string;
  channel: string;
}

/** The two floating controls, and the modal that the first opens. Each opening has a new, empty form. */
export function IntentionFormPopup({ showSubmit, ...props }: PopupProps) {
  const { popupButton, consult, formHeader, formFooter, channel } = props;
  const [visible, setVisible] = useState(showSubmit === "true");
  const hide = () => setVisible(false);
  const closeLabel = languageInQuery() === "en" ? "Close" : "关闭";

  function toggle() {
    recordClick("submit_popup", channel);
    setVisible((wasVisible) => !wasVisible);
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
      {visible && (
        <Modal visible label={formHeader.title} className="intention-modal" onHide={hide}>
          <div className="intention-head">
            <img src={image("logo-white")} alt="Lumeria Global" />
            <button type="button" onClick={hide}>
              <img src={image("cross")} alt={closeLabel} />
            </button>
          </div>
          <div className="intention-body">
            <h2>{formHeader.title}</h2>
            <p className="intention-hint">
              <img src={image("tip")} alt="" />
              {formHeader.subTitle}
            </p>
            <IntentionForm {...props} setVisible={setVisible} />
            <Terms {...formFooter} />
          </div>
        </Modal>
      )}
    </div>
  );
}

/** They open in a new window, so that reading them loses nothing that was typed. */
function Terms({ title, subTitle, linkOne, linkOneText, linkTwo, linkTwoText }: FormSettings["formFooter"]) {
  return (
    <div className="intention-terms">
      <h3>{title}</h3>
      {subTitle}&nbsp;&nbsp;
      <a href={linkOne} target="_blank" rel="noopener">
        {linkOneText}
      </a>
      &nbsp;&nbsp;
      <a href={linkTwo} target="_blank" rel="noopener">
        {linkTwoText}
      </a>
    </div>
  );
}
