/*
 * Lets a visitor choose a time on two wheels and keeps it in step with the host element. Text
 * travels from the host through parseTime() to the wheels, and a choice on a wheel travels back
 * through write(). The host decides the kind: a drop-down that show() puts into the body and
 * hide() takes out, an inline picker, or one inside a date picker. An open drop-down holds
 * listeners on window and document, which takeOut() removes.
 */
import { asString } from "../../../shared/values/objects";
import { type Orientation, place } from "./placement";
import { twoDigits, Wheel } from "./wheel";

export interface TimePickerOptions {
  /** Where an inline picker starts. */
  hour: number;
  minute: number;
  orientation: Partial<Orientation>;
  keyboardNavigation: boolean;
}

/** The installer sets hour and minute to the time at which the kit loads. */
export const defaults: TimePickerOptions = {
  hour: 0,
  minute: 0,
  orientation: { x: "auto", y: "auto" },
  keyboardNavigation: true,
};

const kindClasses = {
  dropDown: "timepicker-dropdown dropdown-menu",
  inline: "timepicker-inline",
  inDatePicker: "timepicker-in-datepicker",
};

const maxHour = 23;
const maxMinute = 59;
const keysThatTypeNothing = /^(Escape|Arrow\w+| |Enter|Tab)$/;
const outsideEvents = ["mousedown", "touchstart"];
const splitMarkup =
  '<div class="timePicker-split" aria-hidden="true"><div class="hour-input"></div>' +
  '<div class="split-icon">:</div><div class="minute-input"></div></div>';

/** What is out of range, or no time at all, reads as 0. */
function parseTime(text: unknown) {
  // "9:5" gives 9 and 5, "24:30" gives 0 and 30, and "12" or "12:30:00" gives 0 and 0, because
  // there must be exactly two parts.
  const parts = asString(text).split(":");
  const read = (index: number, max: number) => {
    const value = parts.length === 2 ? Number.parseInt(parts[index] ?? "", 10) : 0;
    return value > 0 && value <= max ? value : 0;
  };
  return { hour: read(0, maxHour), minute: read(1, maxMinute) };
}

export class TimePicker {
  readonly picker: JQuery;
  readonly config: TimePickerOptions;
  private readonly kind: keyof typeof kindClasses = "dropDown";
  /** Of an input or an input group. */
  private readonly input?: JQuery;
  /** Of an input group. */
  private readonly button?: JQuery;
  private readonly hour: Wheel;
  private readonly minute: Wheel;
  private isDroppedDown = false;

  constructor(
    readonly host: JQuery,
    options?: Partial<TimePickerOptions>,
  ) {
    // A deep copy, so that { orientation: { x: "left" } } keeps the default y and the shared
    // defaults stay unchanged.
    this.config = jQuery.extend(true, {}, defaults, options);
    // Tested before the plain div below, so a div with the class date, an input and a button
    // becomes a drop-down, not an inline picker.
    const button = host.filter(".date").has("input").find(".add-on, .input-group-addon, .korb-btn");
    if (host.is("input")) this.input = host;
    else if (button.length > 0) {
      this.input = host.find("input");
      this.button = button;
    } else if (host.is("div")) this.kind = host.hasClass("timepicker-container") ? "inDatePicker" : "inline";

    this.picker = jQuery('<div class="timepicker">').addClass(kindClasses[this.kind]);
    const start = this.kind === "inline" ? this.config : parseTime(this.hostTime());
    // The callback runs for a choice on the wheel, not for moveTo(), so following the host's text
    // doesn't write back into it.
    this.hour = new Wheel("hour", maxHour, start.hour, () => this.write());
    this.minute = new Wheel("minute", maxMinute, start.minute, () => this.write());

    if (this.kind === "dropDown") this.listen();
    else host.append(this.picker);
    if (this.kind === "inline") this.show();
  }

  show() {
    if (this.kind === "dropDown") {
      this.isDroppedDown = true;
      this.picker.appendTo(document.body);
      this.place();
      // show() can run twice in a row, for focus and then for a click. Adding the same function
      // again has no effect, so one removal is enough.
      addEventListener("resize", this.place);
      for (const type of outsideEvents) document.addEventListener(type, this.hideIfOutside);
    }
    this.picker.empty();
    // The wheels take the host's time before they render, so they start at the right row. The
    // write() below then puts the text in standard form: an empty input becomes "00:00".
    this.followHost();
    this.hour.render(this.picker);
    this.minute.render(this.picker);
    this.picker.append(splitMarkup);
    this.write();
  }

  hide() {
    // Enter and Tab call this on a closed picker too, which must leave the text alone.
    if (!this.isDroppedDown) return;
    this.takeOut();
    this.write();
  }

  update(time: string, silent = false) {
    this.moveWheels(time);
    // The input keeps the text as given: after update("9:5") it holds "9:5", while getTime()
    // returns "09:05". Silent holds back time:change, but not the input's change event.
    this.write(time, silent);
  }

  getTime() {
    return `${twoDigits(this.hour.current)}:${twoDigits(this.minute.current)}`;
  }

  // Pages call it by this spelling.
  destory() {
    this.takeOut();
    this.picker.empty();
    for (const element of [this.host, this.input, this.button]) element?.off(".korbTimePicker");
    this.host.removeData("timepicker");
  }

  private listen() {
    const { input, button, host } = this;
    // The focus stays in the input, where the keys that hide the picker arrive.
    this.picker.on("mousedown", (event) => event.preventDefault());
    (input ? button : host)?.on("click.korbTimePicker", () => this.show());
    input
      ?.on("focus.korbTimePicker", () => this.show())
      .on("keydown.korbTimePicker", (event) => this.onKeyDown(event))
      .on("keyup.korbTimePicker", (event) => {
        // Esc has shown or hidden the picker; a dialog around the input must not close on it too.
        if (event.key === "Escape") event.stopPropagation();
        // Half-typed text moves the wheels but isn't rewritten: "1" reads as 0 and 0, "1:3" as 1
        // and 3.
        if (!keysThatTypeNothing.test(event.key ?? "")) this.followHost();
      })
      // Pasting with the mouse, and many touch keyboards, change the text without a key event.
      .on("input.korbTimePicker", () => this.followHost());
  }

  private onKeyDown(event: JQuery.Event) {
    if (event.key === "Enter" || event.key === "Tab") this.hide();
    if (event.key !== "Escape") return;
    if (!this.isDroppedDown) return this.show();
    event.preventDefault();
    this.hide();
  }

  private readonly place = () => {
    place(this.picker, this.host, this.button, { x: "auto", y: "auto", ...this.config.orientation });
  };

  /**
   * An open picker hangs in the body, outside the host, so both are checked. A press on the input
   * or its button thus leaves it open.
   */
  private readonly hideIfOutside = ({ target }: Event) => {
    const isInside = [this.host, this.picker].some(
      ([part]) => target instanceof Node && part?.contains(target),
    );
    if (!isInside) this.hide();
  };

  private takeOut() {
    this.isDroppedDown = false;
    // detach() keeps the picker's own handlers for the next show(); remove() would drop them.
    this.picker.detach();
    removeEventListener("resize", this.place);
    for (const type of outsideEvents) document.removeEventListener(type, this.hideIfOutside);
  }

  /** Undefined for a host that holds no time. */
  private hostTime() {
    if (this.kind === "inDatePicker") return asString(this.host.data("time"));
    return this.input && asString(this.input.val());
  }

  private followHost() {
    const time = this.hostTime();
    if (time !== undefined) this.moveWheels(time);
  }

  private moveWheels(time: string) {
    const { hour, minute } = parseTime(time);
    this.minute.moveTo(minute);
    this.hour.moveTo(hour);
  }

  private write(time = this.getTime(), silent = false) {
    this.input?.val(time).trigger("change");
    if (this.kind !== "inDatePicker") return;
    // Stored before the event, so that a listener finds the new time.
    this.host.data("time", time);
    if (!silent) this.host.trigger("time:change");
  }
}
