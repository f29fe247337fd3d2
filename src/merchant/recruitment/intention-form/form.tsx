/*
 * Shows the intention form, checks what was typed and sends it. The typed values live in a ref,
 * while state holds the errors on display and the number of requests under way. Submitting reads
 * the ref, puts the focus on the first failing field or else sends the values with the channel,
 * and then shows a toast for the outcome. Only an accepted intention hides the form.
 */
import { h, useRef, useState } from "../../../platform/components";
import { showToast } from "../../../platform/components/widgets";
import { type FieldProps, FormInputField, FormSelectField } from "./fields";
import type { FormSettings } from "./form-data";
import { type ByField, errorOf, type FieldName, findErrors } from "./rules";
import { type Outcome, sendIntention } from "./send-intention";
import { recordClick, semEvent } from "./tracking";

export interface IntentionFormProps extends FormSettings {
  channel: string;
  setVisible(visible: boolean): void;
}

/**
 * Keyed by Outcome, so a further outcome doesn't compile until it has a text.
 */
const toasts: Record<Outcome, string> = { accepted: "提交成功", duplicate: "重复提交", failed: "提交失败" };

export function IntentionForm({ formContent: labels, channel, setVisible, ...settings }: IntentionFormProps) {
  const form = useRef<HTMLFormElement>(null);
  // Taken from every keystroke: iOS lets a button be tapped without ending the edit, so no "change" need come.
  const values = useRef<ByField>({}).current;
  const [errors, setErrors] = useState<ByField>({});
  // A count, not a flag, since the button isn't disabled while a request runs. With two under way,
  // the first answer takes it from 2 to 1, and the button stays busy.
  const [pendingCount, setPendingCount] = useState(0);

  const field = (name: FieldName, label: string): FieldProps => ({
    name,
    label,
    errorInfo: errors[name],
    onChange(value, isDone) {
      values[name] = value;
      // Typing takes an error away, but brings none: half a number isn't wrong yet.
      setErrors((shown) => (isDone || shown[name] ? { ...shown, [name]: errorOf(name, value) } : shown));
    },
  });

  async function submit(event: Event) {
    event.preventDefault();
    // Also finds required fields that were never touched, for which the ref has no key.
    const found = findErrors(values);
    setErrors(found);
    // The keys come in the order of the form, so with "phone" and "brandName" failing, "phone"
    // gets the focus.
    const [firstFailing] = Object.keys(found);
    if (firstFailing) return form.current?.querySelector<HTMLElement>(`[name=${firstFailing}]`)?.focus();

    semEvent(settings.SEMCodeTrack);
    setPendingCount((count) => count + 1);
    const outcome = await sendIntention(values, channel);
    // A failed request resolves to "failed" instead of rejecting, so the count goes down then too.
    setPendingCount((count) => count - 1);
    if (outcome === "accepted") {
      recordClick("submit", channel);
      setVisible(false);
    }
    showToast(toasts[outcome]);
  }

  return (
    <form ref={form} className="intention-form" noValidate onSubmit={submit}>
      <FormInputField {...field("contactPerson", labels.people)} autoComplete="name" />
      <FormInputField
        {...field("phone", labels.phone)}
        type="tel"
        inputMode="numeric"
        autoComplete="tel-national"
      />
      <FormInputField {...field("email", labels.email)} inputMode="email" autoComplete="email" />
      <FormInputField {...field("brandName", labels.brandName)} autoComplete="organization" />
      <FormSelectField {...field("brandOrigin", labels.brandCountry)} options={settings.brand_origin} />
      <FormSelectField {...field("mainCategory", labels.mainCategory)} options={settings.mainIndustryList} />
      <button type="submit" lang="zh-CN" aria-busy={pendingCount > 0}>
        立即提交
      </button>
    </form>
  );
}
