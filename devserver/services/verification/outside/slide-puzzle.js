// Runs the kit's puzzle in its jigsaw look; after a pass, `callback` gets just the transport.
window.index = {
  initSC: (options) =>
    window.captchaKit.puzzle("hmxq-puzzle", "PUZZLE", options, {
      questionUrl: options.getUrl,
      answerUrl: options.postUrl,
      onReady: options.onload,
      onError: options.onerror,
      onFail: options.fail,
      onPass: (_result, transport) => options.callback(transport),
    }),
};
