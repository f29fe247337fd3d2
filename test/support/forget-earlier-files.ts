// Runs in the browser before each test file: files follow each other in one tab, and share its storage.
localStorage.clear();
sessionStorage.clear();
