import { showMember } from "./account";
import { asYuan, feeCents, tariffs } from "./tariffs";

/** Browsers put back what fields held, after Back or a reload, soon after the document is parsed. No event tells. */
const fieldsRestoredAfterMs = 100;

function startCalculator(calculator: HTMLFieldSetElement) {
  const service = calculator.querySelector("select");
  const amount = calculator.querySelector("input");
  const result = calculator.querySelector("output");
  if (!service || !amount || !result) return;

  const showFee = () => {
    const tariff = tariffs[service.selectedIndex];
    result.value =
      tariff && amount.validity.valid
        ? `服务费 ${asYuan(feeCents(tariff, Math.round(amount.valueAsNumber * 100)))}，${tariff.arrival}到账`
        : "请输入 0.01 至 1000000 元之间的金额";
  };
  calculator.addEventListener("input", showFee);
  calculator.disabled = false;
  showFee();
  // A script that hangs would hold up "pageshow".
  setTimeout(showFee, fieldsRestoredAfterMs);
  addEventListener("pageshow", showFee);
}

const calculator = document.querySelector<HTMLFieldSetElement>("fieldset#calculator");
if (calculator) startCalculator(calculator);
showMember();
// The visitor may have signed in or out since, elsewhere.
addEventListener("pageshow", showMember);
window.Vezezoruzav?.sow();
