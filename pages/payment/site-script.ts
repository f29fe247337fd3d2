import { whenBack } from "../../src/shared/departure";
import { showMember } from "./account";
import { asYuan, feeCents, tariffs } from "./tariffs";

/** Browsers put back what fields held, after Back or a reload, at some time while the page loads. No event tells. */
const lookAgainMs = 100;

function startCalculator(calculator: HTMLFieldSetElement) {
  const service = calculator.querySelector("select");
  const amount = calculator.querySelector("input");
  const result = calculator.querySelector("output");
  if (!service || !amount || !result) return;

  const showFee = () => {
    const tariff = tariffs[service.selectedIndex];
    const text =
      tariff && amount.validity.valid
        ? `服务费 ${asYuan(feeCents(tariff, Math.round(amount.valueAsNumber * 100)))}，${tariff.arrival}到账`
        : "请输入 0.01 至 1000000 元之间的金额";
    // Whatever is written is read out.
    if (result.value !== text) result.value = text;
  };
  calculator.addEventListener("input", showFee);
  calculator.disabled = false;
  showFee();
  // A script that hangs holds up "pageshow".
  const timer = setInterval(showFee, lookAgainMs);
  addEventListener("pageshow", () => {
    clearInterval(timer);
    showFee();
  });
}

const calculator = document.querySelector<HTMLFieldSetElement>("fieldset#calculator");
if (calculator) startCalculator(calculator);
showMember();
// The visitor may have signed in or out since, elsewhere.
whenBack(showMember);
window.Vezezoruzav?.sow();
