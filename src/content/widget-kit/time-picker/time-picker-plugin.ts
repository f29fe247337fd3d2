/*
 * Connects TimePicker to jQuery and to the page's markup. A call goes through the matched
 * elements, gets the picker of each and runs the method asked for. Drop-down hosts get their
 * picker at the first focus or click, inline ones once the document is ready.
 */
import {
  ensureInstance,
  findInstance,
  installPlugin,
  methodOf,
  type Plugin,
  type PluginCall,
} from "../plugin";
import { defaults, TimePicker, type TimePickerOptions } from "./time-picker";

declare global {
  interface JQuery {
    /** Returns the first value that a method returns; otherwise the element set. */
    timepicker: Plugin<PluginCall<TimePickerOptions, unknown>, TimePickerOptions, typeof TimePicker>;
  }
}

/**
 * destory() removes the picker's data under this same key, so the two must stay equal.
 */
const dataKey = "timepicker";

const plugin: PluginCall<TimePickerOptions, unknown> = function (argument, ...rest) {
  for (const element of this) {
    const picker = ensureInstance(jQuery(element), dataKey, TimePicker, argument);
    const result = methodOf(picker, argument)?.(...rest);
    // getTime() on several elements therefore answers for the first alone, while show(), which
    // returns nothing, reaches them all.
    if (result !== undefined) return result;
  }
  return this;
};

function openFirstTime(this: HTMLElement, event: JQuery.TriggeredEvent) {
  const host = jQuery(this);
  if (findInstance(host, dataKey, TimePicker)) return;
  event.preventDefault();
  plugin.call(host, "show");
}

export function installTimePicker() {
  const now = new Date();
  Object.assign(defaults, { hour: now.getHours(), minute: now.getMinutes() });
  installPlugin("timepicker", { defaults, Constructor: TimePicker }, plugin);
  jQuery(document).on("focus click", "[data-toggle=timepicker]", openFirstTime);
  jQuery(() => plugin.call(jQuery("[data-toggle=timepicker-inline]")));
}
