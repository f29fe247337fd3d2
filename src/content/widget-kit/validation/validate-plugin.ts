/*
 * Makes the validator callable on forms and gives each form its own instance. The rule table is in
 * place before the forms marked in the markup are picked up, which happens once the document is
 * ready.
 */
import { ensureInstance, installPlugin, methodOf, type Plugin, type PluginCall } from "../plugin";
import { defaults, type ValidateOptions } from "./options";
import { builtInRules } from "./rules";
import { Validator } from "./validator";

declare global {
  interface JQuery {
    validate: Plugin<PluginCall<ValidateOptions>, ValidateOptions, typeof Validator>;
  }
  interface JQueryStatic {
    /**
     * The class itself, so pages reach the static setRule() and setMsg() through it.
     */
    validate: typeof Validator;
  }
}

const plugin: PluginCall<ValidateOptions> = function (argument, ...rest) {
  return this.each((_, form) => {
    const validator = ensureInstance(jQuery(form), "validate", Validator, argument);
    methodOf(validator, argument)?.(...rest);
  });
};

export function installValidation() {
  // Replaces the whole table, so a page's own rules must be added after this.
  Validator.rules = builtInRules();
  jQuery.validate = Validator;
  installPlugin("validate", { defaults, Constructor: Validator }, plugin);
  jQuery(() => plugin.call(jQuery("form.korb-validate")));
}
