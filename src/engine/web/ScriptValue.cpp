/*
 * Turns what a script has returned into a text that no longer depends on the script engine.
 */
#include "engine/web/ScriptValue.h"

#include <jsc/jsc.h>

namespace Engine {

WebScriptResult ToScriptResult(JSCValue* value) {
  if (!value || jsc_value_is_undefined(value) || jsc_value_is_null(value)) return {};
  // Functions are objects too, but JSON has no form for them.
  bool isData = jsc_value_is_object(value) && !jsc_value_is_function(value);
  char* text = isData ? jsc_value_to_json(value, 0) : jsc_value_to_string(value);
  WebScriptResult result{.code = "0", .data = text ? text : ""};
  g_free(text);
  return result;
}

}  // namespace Engine
