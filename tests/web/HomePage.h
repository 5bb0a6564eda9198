/*
 * Sets up a web shell that shows a small recording page, and gives tests the means to speak for
 * that page and to read what the app did to it. The constructor registers empty scenes and the web
 * services, serves the page at two addresses and opens the main one. Tell sends a message and
 * TakeCalls fetches the record, both through Evaluate, which advances the app by two frames.
 * Anything that takes longer needs Run.
 */
#pragma once
#include "backend/BackendFixture.h"
#include "core/events/EventManager.h"
#include "engine/web/WebEngine.h"
#include "web/RegisterWeb.h"
#include "web/WebInterface.h"

namespace Mokura::Web {

// The shell with a page that remembers what the app does to it, in `calls`.
class HomePage : public BackendFixture {
 public:
  // note(name) makes a function that records its name and arguments, so setQuality(2) becomes
  // "setQuality 2". isFocus is assigned rather than called, hence the setter. Some inputs record a
  // click with their value, while others fill in a value for the app to read.
  static constexpr const char* document = R"html(<script>
      var calls = [], note = name => (...values) => { calls.push([name, ...values].join(' ')); };
      for (const name of ['setQuality', 'recalculateScreen', 'stopMainLoader', 'startProgressLoader', 'stopProgressLoader'])
        window[name] = note(name);
      Object.defineProperty(window, 'isFocus', {set: note('isFocus')});
      document.exitFullscreen = note('exitFullscreen');
    </script>
    <input id="unity-version" onclick="note(this.id)(this.value)"><input id="my-button" onclick="note(this.id)(this.value)">
    <input id="local-project" onclick="note(this.id)(this.value)"><input id="refresh-profile" onclick="note(this.id)()">
    <input id="sendSplitData" onclick="note(this.id)(this.value)">
    <input id="get-uid" onclick="this.value = 'ann'"><input id="get-token" onclick="this.value = 'a token'">
    <input id="floating-button" onclick="this.value = 'a token'"><input id="info">)html";
  // The host begins like a local address but belongs to example.org, so comparing just the
  // beginning of the host would take it for a local one.
  static constexpr const char* foreignPage = "https://127.0.0.1.example.org/home";

  HomePage() {
    // Set before RegisterWeb, so that the services start with the address of the test server.
    setenv("MOKURA_server", main.c_str(), 1);
    for (const char* name : {"LoadingScene", "WebInterface", "LocalEndpoint"}) {
      app->RegisterScene(name, [](AppScene&) {});
    }
    RegisterWeb(*app);
    engine().Serve(main, document);
    engine().Serve(foreignPage, document);
    shell().SetMainUrl(main);
    Open(main);
  }

  WebInterface& shell() { return WebInterface::Instance(); }
  WebEngine& engine() { return app->Service<WebEngine>(); }
  void Run(double seconds) { app->Run(seconds, 0.05f); }
  void Open(const std::string& address) {
    shell().LoadUrl(address);
    Run(1.5);
    // Drops what the app called while the page was loading, so a test starts with an empty record.
    TakeCalls();
  }
  std::string Evaluate(const std::string& script) {
    std::string value;
    shell().EvaluateJavaScript(script, [&](const WebScriptResult& result) { value = result.data; });
    // The answer arrives through a callback, for which two frames are given. Without an answer the
    // result is empty.
    app->Step(0.05f);
    app->Step(0.05f);
    return value;
  }
  void Tell(const std::string& message) { Evaluate("location.href = " + Quoted("mokura://" + message)); }
  // splice(0) hands over the calls and empties the array in one go, so no call is reported twice.
  std::string TakeCalls() { return Evaluate("calls.splice(0).join('; ')"); }

  const std::string main = server.At("");
};

}  // namespace Mokura::Web
