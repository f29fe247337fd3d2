/*
 * Installs the jQuery plugins `checkbox` and `radio`, which share one class and one data key. Most
 * methods set a property of the inputs and fire `change`; a listener on the document then copies
 * the input's state to the classes of its parent. Clicks by the user and calls from code thus
 * update the wrapper in the same way.
 */
import { findInstance, installPlugin, methodOf, type Plugin, type PluginCall } from "./plugin";

const defaults = { loadingText: "loading..." };

type CheckboxPlugin = Plugin<PluginCall<typeof defaults>, typeof defaults, typeof Checkbox>;

declare global {
  interface JQuery {
    checkbox: CheckboxPlugin;
    radio: CheckboxPlugin;
  }
}

class Checkbox {
  readonly inputs: JQuery;

  constructor(readonly wrapper: JQuery) {
    // Looked up once, so inputs added to the wrapper later aren't covered.
    this.inputs = wrapper.find("input");
  }

  check() {
    if (!this.inputs.prop("disabled")) this.change("checked", true);
  }

  uncheck() {
    if (!this.inputs.prop("disabled")) this.change("checked", false);
  }

  toggle() {
    if (this.inputs.prop("checked")) this.uncheck();
    else this.check();
    this.inputs.trigger("change");
  }

  /**
   * Fires no `change`, because the listener would call `syncWrapper`, which takes `halfchecked`
   * away again.
   */
  halfcheck() {
    if (this.inputs.prop("disabled")) return;
    this.inputs.prop("checked", false);
    this.wrapper.removeClass("checked").addClass("halfchecked");
  }

  disable() {
    this.change("disabled", true);
  }

  enable() {
    this.change("disabled", false);
  }

  private change(state: "checked" | "disabled", value: boolean) {
    // Setting a property from code fires no event by itself, and without one the wrapper's classes
    // would stay as they were.
    this.inputs.prop(state, value).trigger("change");
  }
}

function syncWrapper(input: HTMLInputElement) {
  jQuery(input)
    .parent()
    .removeClass("halfchecked")
    .toggleClass("checked", input.checked)
    .toggleClass("disabled", input.disabled);
}

function onChange(this: HTMLInputElement) {
  if (jQuery(this).parent().is(".checkbox-pretty, .radio-pretty")) syncWrapper(this);
  if (this.type !== "radio") return;
  // The radio that loses its mark gets no event.
  for (const other of document.getElementsByName(this.name)) {
    // Other kinds of elements can carry the same name, and they have no `checked` to copy.
    if (other instanceof HTMLInputElement) syncWrapper(other);
  }
}

export function installCheckbox() {
  for (const name of ["checkbox", "radio"]) {
    installPlugin(name, { defaults, Constructor: Checkbox }, function (argument) {
      return this.each((_, element) => {
        const wrapper = jQuery(element);
        const instance = findInstance(wrapper, "checkbox", Checkbox);
        // The call that creates the instance runs no method; pages count on that.
        if (instance) methodOf(instance, argument)?.();
        else wrapper.data("checkbox", new Checkbox(wrapper));
      });
    });
  }
  // Listening on the document also covers inputs that are added after the installation.
  jQuery(document).on("change", "input[type=checkbox], input[type=radio]", onChange);
}
