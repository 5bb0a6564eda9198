/*
 * Runs the scripts of a page in a JavaScriptCore context and shows nothing. Load posts its work to
 * the main thread, where the page's text is looked up and Open builds a fresh context: first the
 * two host functions, then the headless document that uses them, then `openPage`. Links and
 * scripts come back through `navigate`, which asks the listener and loads in turn.
 */
#include "engine/web/HeadlessWebPage.h"

#include <jsc/jsc.h>

#include <fstream>
#include <iterator>
#include <optional>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/web/HeadlessDocument.h"
#include "engine/web/ScriptValue.h"
#include "engine/web/WebEngine.h"

namespace Engine {

namespace {

// What is served wins over a file of the same address. Nothing comes back if there is neither.
std::optional<std::string> ReadPage(const WebEngine& engine, const std::string& address) {
  if (auto* served = engine.Served(address)) return *served;
  std::ifstream file(engine.PageFile(address), std::ios::binary);
  if (!file) return {};
  return std::string(std::istreambuf_iterator<char>(file), {});
}

}  // namespace

HeadlessWebPage::HeadlessWebPage(App& app, WebEngine& engine, WebPageListener& listener)
    : app_(app), engine_(engine), listener_(listener) {
  // Gives Evaluate and Place a context to work with before the first load.
  Open("about:blank", "");
}

HeadlessWebPage::~HeadlessWebPage() { g_object_unref(scripts_); }

// Loading takes until the next frame, as with a real page: no report comes inside the call.
void HeadlessWebPage::Load(const std::string& address) {
  // A new token for each load lets the one before expire, so of several calls in a frame the last
  // one counts. The token also goes with the page, and the posted call looks at it before it
  // touches `this`.
  loading_ = std::make_shared<int>();
  app_.GetMainThread()->Post([this, address, loading = std::weak_ptr(loading_)] {
    if (loading.expired()) return;
    auto html = ReadPage(engine_, address);
    if (!html) return listener_.OnPageFailed(-1004, "Could not connect to the server: " + address);
    listener_.OnPageStarted(address);
    // A reload, also the one by GoBack, finds its address on top and adds nothing. The entry has
    // to be there before Open, whose scripts may navigate: Navigate then names it as the place
    // they come from.
    if (history_.empty() || history_.back() != address) history_.push_back(address);
    Open(address, *html);
    listener_.OnPageFinished(200, address);
  });
}

void HeadlessWebPage::Reload() {
  if (!history_.empty()) Load(history_.back());
}

void HeadlessWebPage::Stop() { loading_.reset(); }

void HeadlessWebPage::GoBack() {
  if (!CanGoBack()) return;
  history_.pop_back();
  Reload();
}

void HeadlessWebPage::Navigate(const std::string& address) {
  if (listener_.OnNavigation(address, Address())) Load(address);
}

void HeadlessWebPage::Open(const std::string& address, const std::string& html) {
  if (scripts_) g_object_unref(scripts_);
  scripts_ = jsc_context_new();
  auto navigate =
      +[](const char* target, void* page) { static_cast<HeadlessWebPage*>(page)->Navigate(target); };
  auto read = +[](const char* source, void* page) {
    auto script = ReadPage(static_cast<HeadlessWebPage*>(page)->engine_, source);
    // The script engine frees this string, so it has to be a copy. A script that isn't found
    // counts as an empty one, and the page goes on.
    return g_strdup(script.value_or("").c_str());
  };
  AddFunction("navigate", G_CALLBACK(navigate), G_TYPE_NONE);
  AddFunction("readScript", G_CALLBACK(read), G_TYPE_STRING);
  Run(headlessDocument);
  std::string agent = settings_.userAgent.empty() ? engine_.DefaultUserAgent() : settings_.userAgent;
  Call("openPage", {address, agent, html});
}

void HeadlessWebPage::AddFunction(const char* name, void (*function)(), size_t resultType) {
  JSCValue* value =
      jsc_value_new_function(scripts_, name, function, this, nullptr, resultType, 1, G_TYPE_STRING);
  jsc_context_set_value(scripts_, name, value);
  g_object_unref(value);
}

void HeadlessWebPage::Call(const char* function, const std::vector<std::string>& arguments) {
  std::vector<JSCValue*> values;
  for (auto& argument : arguments) values.push_back(jsc_value_new_string(scripts_, argument.c_str()));
  JSCValue* called = jsc_context_get_value(scripts_, function);
  JSCValue* result = jsc_value_function_callv(called, unsigned(values.size()), values.data());
  for (JSCValue* value : values) g_object_unref(value);
  g_object_unref(called);
  g_object_unref(result);
  TakeError();
}

// An exception stays in the context until it is cleared, and would be taken for one of the next
// script.
std::optional<std::string> HeadlessWebPage::TakeError() {
  JSCException* exception = jsc_context_get_exception(scripts_);
  if (!exception) return {};
  char* text = jsc_exception_to_string(exception);
  std::string error = text;
  g_free(text);
  jsc_context_clear_exception(scripts_);
  Logger::Warning("page script: " + error);
  return error;
}

void HeadlessWebPage::Evaluate(const std::string& script, std::function<void(WebScriptResult)> done) {
  done(Run(script));
}

WebScriptResult HeadlessWebPage::Run(const std::string& script) {
  JSCValue* value = jsc_context_evaluate(scripts_, script.c_str(), ssize_t(script.size()));
  // Looked up before the value is used: after a throw that is just undefined, like the value of a
  // script without a result.
  auto error = TakeError();
  WebScriptResult result = error ? WebScriptResult{"1", *error} : ToScriptResult(value);
  g_object_unref(value);
  return result;
}

// Without a display the area doesn't matter, but the call drives the timers. They count in seconds
// of the app's clock: a timeout of 500 ms set at 12 is due at 12.5.
void HeadlessWebPage::Place(Rect, float) { Run("runTimers(" + std::to_string(app_.Time().RealNow()) + ")"); }

}  // namespace Engine
