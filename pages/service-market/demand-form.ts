import type { Tree } from "../../src/content/widget-kit/tree";
import type { UnknownRecord } from "../../src/shared/values/objects";
import { isRefusal, request } from "./requests";

const mobileNumber = /^0?1[3-9]\d{9}$/;

export function setUpForm(showNewest: () => void) {
  const form = jQuery("#demand-form");
  const areaTree = jQuery("#area-tree");
  const areaField = form.find("[name=area]");
  const areaNotice = jQuery("#area-notice");
  const submitButton = form.find(":submit");

  // The tree's selects have no names: a hidden field carries the chosen leaf, and has the rule.
  areaTree.on("change", () => {
    const { datas }: Tree = areaTree.data("tree");
    const isComplete = areaTree.find("option:selected").last().data("isleaf");
    areaField.val((isComplete && datas.value[datas.value.length - 1]) || "");
    if (isComplete) areaField.trigger("update");
    areaNotice.hide();
  });
  // The tree says nothing of a failure. With no request left, a chain that neither asks nor ends has lost a level.
  jQuery(document).on("ajaxStop", () => {
    areaNotice.toggle(areaTree.find("select").last().val() !== "" && !areaField.val());
  });
  areaNotice.find("button").on("click", () => {
    const { datas }: Tree = areaTree.data("tree");
    areaField.val("");
    areaTree.tree("setValue", datas.value);
  });

  async function publish() {
    const label = submitButton.text();
    const title = form.find("[name=title]");
    const publishedTitle = title.val();
    // The focus leaves the fields now: one that lost it after being emptied would show an error.
    submitButton.addClass("disabled").text("正在发布…").trigger("focus");
    const response = await request("POST", "/api/demands", form.serialize()).catch(
      (error): UnknownRecord | undefined => (isRefusal(error) ? {} : undefined),
    );
    if (response?.id) {
      // The next one may have been begun.
      if (title.val() === publishedTitle) title.val("");
      showNewest();
      jQuery.alert({ title: "发布成功", body: "服务商会在您方便的时间与您联系。" });
    } else if (response) {
      warn("发布失败，请稍后再试。");
    } else {
      showNewest();
      // Else the notice gives it back to the button, where a held key or a second press would publish again.
      jQuery(":focus").trigger("blur");
      warn("没有收到结果，请先在列表中确认是否已发布。");
    }
    submitButton.removeClass("disabled").text(label);
  }

  form.validate({
    // The kit's own test lets a digit too many pass.
    rules: { mobile: { mobile: ({ value }: HTMLInputElement) => mobileNumber.test(value.trim()) } },
    messages: { agreed: ["请先同意发布规则", ""] },
    success() {
      if (!submitButton.hasClass("disabled")) publish();
      return false;
    },
    fail([first]) {
      // A hidden field can't take the focus, so the control that fills it does.
      if (first?.type === "hidden")
        jQuery(first).parent().find("button:visible, select").last().trigger("focus");
    },
  });
  submitButton.prop("disabled", false);
}

/** A click that was meant for the form, just as the notice comes up, doesn't close it unread. */
const warn = (result: string) =>
  jQuery.alert({ backdrop: "static", body: `${result}您填写的内容仍然保留。` });
