// What a page in a mini-program's web view can ask of the program around it. Here the console gets it.
window.my = {
  postMessage: (message) => console.log(`my.postMessage ${JSON.stringify(message)}`),
  navigateTo: (page) => console.log(`my.navigateTo ${JSON.stringify(page)}`),
};
