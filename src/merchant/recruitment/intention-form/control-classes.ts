/** Other modules find the floating controls by these, and click them. */
export const controlClasses = {
  container: "lumeria-submit-intention-form-container",
  popup: "intention-form-popup",
  consult: "intention-form-consult",
};
