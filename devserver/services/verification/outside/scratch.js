// Runs the kit's puzzle in its scratch look, translating the page's option names into the kit's
// events.
window.scratchCaptcha = {
  init: (options) =>
    window.captchaKit.puzzle("hmxq-scratch", "SCRATCH", options, {
      questionUrl: options.questionUrl,
      answerUrl: options.verifyUrl,
      onReady: options.initSuccess,
      onError: options.initFail,
      onAttempt: options.nativeReport,
      onFail: options.verifyFail,
      onPass: options.verifySuccess,
    }),
};
