// The experience-diagnosis platform's script. Pages only need it to arrive; its digest is a setting.
console.info("Diagnosis tracking is on.");
