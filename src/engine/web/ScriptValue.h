#pragma once
#include "engine/web/WebPage.h"

typedef struct _JSCValue JSCValue;

namespace Engine {

// The value as text: nothing for null and undefined, JSON for objects.
WebScriptResult ToScriptResult(JSCValue* value);

}  // namespace Engine
