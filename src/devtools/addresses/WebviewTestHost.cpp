/*
 * Changes which servers the app talks to, both in the running configuration and in the stored
 * preferences. Saving or setting back the web or API address touches both places, while the
 * library's address lives in the preferences alone. After each change ShowAddresses() reads the
 * values again, so the labels show what is in force and not what was typed. StartMokura() then
 * goes to the first scene with them.
 */
#include "devtools/addresses/WebviewTestHost.h"

#include "backend/Backend.h"
#include "core/state/AppScenes.h"
#include "core/state/ContentConfiguration.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "web/WebCore.h"
#include "web/WebInterface.h"

namespace Mokura::DevTools {

namespace {

constexpr const char *webKey = "LocalEndpoint", *apiKey = "LocalDjangoAPIEndpoint",
                     *libraryKey = "LibraryLocalEndpoint";
constexpr const char* firstScene = AppScenes::Start;

Preferences& Stored() { return App::Current().Service<Preferences>(); }

// The API address is held twice, and the content configuration may not be there yet. Change it
// through here to keep both in step.
void SetApiAddress(const std::string& address) {
  Backend& backend = Backend::Instance();
  backend.Config.mainDjangoAPIAddress = address;
  if (backend.contentConfiguration) backend.contentConfiguration->DjangoAPIAddress = address;
}

void StoreOrForget(const char* key, const std::string& text) {
  text.empty() ? Stored().Delete(key) : Stored().SetText(key, text);
}

}  // namespace

// Buttons call these by text, as AddressScene.cpp does, so a name changed here has to be changed
// there too.
void WebviewTestHost::DescribeOperations(OperationTable& table) {
  table.Add("SaveEndpoint", &WebviewTestHost::SaveEndpoint);
  table.Add("SaveDjangoAPIEndpoint", &WebviewTestHost::SaveDjangoAPIEndpoint);
  table.Add("SaveLibraryEndpoint", &WebviewTestHost::SaveLibraryEndpoint);
  table.Add("EndpointDefault", &WebviewTestHost::EndpointDefault);
  table.Add("DjangoDefaultAPIEndpoint", &WebviewTestHost::DjangoDefaultAPIEndpoint);
  table.Add("LibraryEndpointDefault", &WebviewTestHost::LibraryEndpointDefault);
  table.Add("StartMokura", &WebviewTestHost::StartMokura);
}

void WebviewTestHost::OnFirstFrame() {
  std::pair<const char*, TextInput&> fields[] = {{"targetcustomendpointdeeplink", *endpointUrl},
                                                 {"targetdjangoendpointdeeplink", *endpointDjangoAPIUrl},
                                                 {"targetlibraryendpointdeeplink", *libEndpointUrl}};
  // Fills the fields from keys of their own, which no method here writes. What the save methods
  // store shows up in the labels, not in the fields.
  for (auto& [key, field] : fields) {
    if (Stored().Has(key)) field.SetText(Stored().GetText(key));
  }
  ShowAddresses();
}

void WebviewTestHost::ShowAddresses() {
  auto show = [](Label& label, const std::string& address) {
    label.text = address.empty() ? "None now" : "Now " + address;
  };
  const DynamicConfiguration& inUse = Backend::Instance().Config;
  show(*endpointInForce, Web::MainAddress());
  show(*apiInForce, inUse.mainDjangoAPIAddress);
  // The stored address wins, and the configured one is the fallback when nothing is stored.
  // Deleting the key is therefore enough to set the library back.
  show(*libraryInForce, Stored().GetText(libraryKey, inUse.mainLibrary3dAddress));
}

void WebviewTestHost::SaveEndpoint() {
  const std::string& text = endpointUrl->Text();
  if (text.empty()) {
    Backend::Instance().Config.SetDefaultAddress();
  } else {
    // The configuration serves the rest of the app; the copy in `linkEndpoint_` is what
    // StartMokura() loads.
    Backend::Instance().Config.mainHostAddress = linkEndpoint_ = text;
    Stored().SetText(webKey, text);
  }
  ShowAddresses();
}

void WebviewTestHost::SaveDjangoAPIEndpoint() {
  const std::string& text = endpointDjangoAPIUrl->Text();
  if (text.empty()) {
    Backend::Instance().Config.SetDefaultDjangoAPIAddress();
  } else {
    SetApiAddress(text);
    Stored().SetText(apiKey, text);
  }
  ShowAddresses();
}

void WebviewTestHost::SaveLibraryEndpoint() {
  // An empty text deletes the key, so saving an empty field does the same as
  // LibraryEndpointDefault().
  StoreOrForget(libraryKey, libEndpointUrl->Text());
  ShowAddresses();
}

void WebviewTestHost::EndpointDefault() {
  // Both steps are needed: deleting the key forgets the saved address, and the assignment below
  // replaces the one in use now.
  Stored().Delete(webKey);
  Backend::Instance().Config.mainHostAddress = linkEndpoint_ =
      ContentConfiguration::FromSettings().PWAAddress;
  ShowAddresses();
}

void WebviewTestHost::DjangoDefaultAPIEndpoint() {
  Stored().Delete(apiKey);
  SetApiAddress(ContentConfiguration::FromSettings().DjangoAPIAddress);
  ShowAddresses();
}

void WebviewTestHost::LibraryEndpointDefault() {
  Stored().Delete(libraryKey);
  ShowAddresses();
}

void WebviewTestHost::StartMokura() {
  // A page that is there already would be shown again.
  auto& page = Web::WebInterface::Instance();
  // `linkEndpoint_` is empty until an address is saved or set back here, and then the main address
  // is used. A page that isn't initialized has nothing to replace and is left alone.
  if (page.IsInitialized()) page.LoadUrl(linkEndpoint_.empty() ? Web::MainAddress() : linkEndpoint_);
  GetApp().LoadScene(firstScene);
}

void WebviewEndpointTestController::DescribeOperations(OperationTable& table) {
  table.Add("SaveEndpoint", &WebviewEndpointTestController::SaveEndpoint);
  table.Add("StartMokura", &WebviewEndpointTestController::StartMokura);
}

// This key differs from `webKey` only in its small first letter; the two are separate entries.
void WebviewEndpointTestController::SaveEndpoint() { StoreOrForget("localEndpoint", endpointUrl->Text()); }

void WebviewEndpointTestController::StartMokura() { GetApp().LoadScene(firstScene); }

}  // namespace Mokura::DevTools
