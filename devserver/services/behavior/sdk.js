// The behaviour SDK, as far as our pages call it.
define("@orvq/pcom-behavior-js/index", (_require, exports) => {
  exports.init = ({ leaveUploadName }) => {
    document.documentElement.dataset.behaviorSdk = leaveUploadName;
  };
});
