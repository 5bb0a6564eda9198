/*
 * Builds the developers' panel from code and runs it. BuildStudioSettings lays out the elements
 * and hands them to the component; OnFirstFrame then fills the list from the stored preferences
 * and subscribes to the list and the buttons. The component sits on the root while the container
 * below it is what gets hidden, so ShowContainer can bring the panel back.
 */
#include "ui/popups/StudioSettings.h"

#include "core/state/AppScenes.h"
#include "core/state/Settings.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "ui/menus/BackKey.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

void StudioSettings::OnFirstFrame() {
  // Index 0 is the first address and index 1 the second; AuthURLsOnValueChanged relies on this
  // order. The saved address is selected before the subscription, so filling the list stores
  // nothing. A saved text other than the second address selects 0.
  authEndpointList->ClearOptions();
  authEndpointList->AddOptions({Settings::Text("firstAuthEndPoint"), Settings::Text("secondAuthEndPoint")});
  auto chosen = GetApp().Service<Preferences>().GetText("AuthEndPoint");
  authEndpointList->SetValueQuietly(chosen == Settings::Text("secondAuthEndPoint") ? 1 : 0);
  authEndpointList->ValueChanged.Subscribe(*this, [this](int index) { AuthURLsOnValueChanged(index); });
  restartButton->Clicked.Subscribe(*this, [this] { RestartButton_OnClick(); });
  deletePreferencesButton->Clicked.Subscribe(*this, [this] { DeletePreferencesButton_OnClick(); });
  closeButton->Clicked.Subscribe(*this, [this] { container->SetActive(false); });
}

// The address itself is stored, not its index, since OnFirstFrame compares texts.
void StudioSettings::AuthURLsOnValueChanged(int index) {
  GetApp().Service<Preferences>().SetText(
      "AuthEndPoint", Settings::Text(index == 0 ? "firstAuthEndPoint" : "secondAuthEndPoint"));
}

void StudioSettings::RestartButton_OnClick() {
  // The popup layer outlives scenes, so the panel would otherwise still cover the home scene.
  container->SetActive(false);
  GetApp().LoadScene(AppScenes::Home);
}

void StudioSettings::DeletePreferencesButton_OnClick() {
  GetApp().Service<Preferences>().DeleteAll();
  // The saved choice is gone too, so the list returns to the first address.
  authEndpointList->SetValueQuietly(0);
  WidgetProxy::Root().ShowNotice("All preferences are deleted. Restart to begin anew.");
}

void BuildStudioSettings(SceneObject& root) {
  root.SetLayer(Layer::UI);
  root.AddComponent<UIRect>().Fill();
  SceneObject& container = AddElement(root, "Container").Fill().Owner();
  AddVeil(container).Frame().Fill(-500);  // also below notches and system bars
  VerticalLayout& panel = AddPanel(container, "StudioSettings");
  panel.Frame().Pin(Anchor::Center, {320, 0}).FitContent(false, true).StayInParent(20);
  HorizontalLayout& head = AddRow(panel);
  AddLabel(head, "Settings for developers", TextLook::Title).Frame().Grow();
  Button& close = AddIconButton(head, Icon::Close);
  container.AddComponent<ClosedByBackKey>().wayOut = close;
  AddLabel(panel, "Users sign in with", TextLook::Small);
  Dropdown& services = AddDropdown(panel);
  Button& restart = AddButton(panel, "Restart", ButtonLook::Quiet, Icon::Refresh);
  Button& erase = AddButton(panel, "Delete all preferences", ButtonLook::Danger, Icon::Delete);
  root.AddComponent<StudioSettings>([&](StudioSettings& settings) {
    settings.authEndpointList = services;
    settings.restartButton = restart;
    settings.deletePreferencesButton = erase;
    settings.closeButton = close;
    settings.container = container;
  });
}

}  // namespace Mokura
