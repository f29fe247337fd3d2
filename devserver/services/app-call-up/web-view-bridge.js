// What a page in a mini-program's web view can ask of the program around it. Here the console gets it.
window.my = {
  call: (name, _params, onDone) => onDone(name === "isInstalledApp" ? { installed: true } : {}),
  postMessage: (message) => console.log(`my.postMessage ${JSON.stringify(message)}`),
  navigateTo: (page) => console.log(`my.navigateTo ${JSON.stringify(page)}`),
};
