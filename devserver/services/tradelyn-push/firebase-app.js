// The push vendor's SDK, as far as the footer uses it. firebase-messaging.js adds to it.
window.firebase = {
  initializeApp(project) {
    this.project = project;
  },
};
