#pragma once
#include <webkit/webkit.h>

namespace Engine {

class App;

// What pages of the session give to keep goes to the user's folder for that, beside the files that are there.
void KeepDownloads(App& app, WebKitNetworkSession* session);

}  // namespace Engine
