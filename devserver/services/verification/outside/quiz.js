// Its options name neither endpoints nor a language, so it takes them from the page.
window.quizCaptcha = class {
  constructor(options) {
    this.options = options;
  }

  async init() {
    const { make, textsOf, call } = window.captchaKit;
    const { options } = this;
    // The page must have set its config before this runs. PATH is what stands before the
    // endpoints' folder.
    const { PATH, SECDATA, humanixLanguage } = window._render_config_;
    const words = textsOf(humanixLanguage);
    const question = make("p", "hmxq-question", {}, words.QUIZ);
    const choices = make("div", "hmxq-choices");
    const showError = () => (question.textContent = `${words.ERROR} ${words.SNRQMARK ?? ""}`);

    async function ask() {
      const [quiz] = await call(`${PATH}/_____qzd_____/newslidecaptcha`, SECDATA);
      // A button's index is the answer that gets sent, so the server's order must be kept.
      const buttons = quiz.choices.map(({ name, image }, index) =>
        make(
          "button",
          "",
          { onclick: () => answer(index).catch(showError) },
          make("img", "", { src: image, alt: name }),
        ),
      );
      // The old buttons go once the new ones are ready, so a failed request leaves them in place.
      choices.textContent = "";
      choices.append(...buttons);
    }
    async function answer(index) {
      // The server takes one answer for each quiz, so a second tap must not send another.
      for (const button of choices.children) button.disabled = true;
      const [result, transport] = await call(`${PATH}/_____qzd_____/newslidevalidate`, SECDATA, index);
      if (result.code === 0) return options.success(transport);
      options.fail(result);
      await ask();
      question.textContent = `${words.QUIZ} – ${words.FAIL}`;
    }

    document.querySelector(options.renderTo).append(question, choices);
    options.initSuccess(await ask().catch(showError));
  }
};
