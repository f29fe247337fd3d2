// The slider's loader, and the slider. The script runs again for each render of the page.
window.Qvarc ??= (() => {
  const { textsOf, track } = window.captchaKit;
  const notAtEndCode = 300;
  let hasSubmitted = false;

  function init(options) {
    const words = textsOf(options.language, options.upLang[options.language]);
    const slider = track(words.SLIDE, { onRelease });
    function onRelease(moves) {
      if (moves[moves.length - 1] < 100) {
        slider.show("failed", words.FAIL);
        return options.fail(notAtEndCode);
      }
      hasSubmitted = true;
      slider.show("busy", words.LOADING);
      const answer = { data: { moves }, csessionid: options.token, sig: JSON.stringify({ moves }) };
      (options.replaceCallback ?? options.callback)(answer);
    }
    // A page that asks for another slider has refused the last drag.
    if (hasSubmitted) slider.show("failed", words.FAIL);
    slider.element.id = "hmxq_1_humanix";
    document.querySelector(options.renderTo).append(slider.element);
    window.__hmxq = { reset: () => slider.show("idle") };
    return window.__hmxq;
  }

  return { use: (_name, callback) => setTimeout(callback, 0, "loaded", { init }) };
})();
