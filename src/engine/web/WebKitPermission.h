#pragma once
#include <webkit/webkit.h>

#include <functional>
#include <string>

#include "engine/web/WebPage.h"

namespace Engine {

// Answers a page that wants camera or microphone by the rule, or asks the user. False for other requests,
// which the browser denies by itself.
bool AnswerPermission(WebKitPermissionRequest* request, WebKitWebView* view,
                      const std::function<WebPermission(const std::string& host)>& rule);

}  // namespace Engine
