/*
 * Runs the project code in tests and records what the user would be shown. Popups implements the
 * popup layer by storing texts instead of drawing them, and ProjectWorld binds one such object for
 * the whole app, so whatever asks for IPopupLayer writes into fields that a test can read.
 * OpenEditor makes a scene with the editor's bindings active, and Get and model then look things
 * up in the scene that is active at that moment.
 */
#pragma once
#include "backend/BackendFixture.h"
#include "backend/Locations.h"
#include "core/events/EventManager.h"
#include "core/project/SceneProjectDataManager.h"
#include "core/state/IPopupLayer.h"
#include "project/composition/Installers.h"
#include "project/composition/NoEditor.h"
#include "scene_objects/SceneObjectTemplates.h"

namespace Mokura {

// What long work shows to the user.
struct Popups : Component, IPopupLayer {
  std::string spinner, progress, notice;  // what is shown now; "" for nothing
  std::vector<std::string> shown;         // all spinners there were
  std::function<void()> cancel;           // the button of what is shown

  void ShowSpinner(float, float, const std::string& text, bool) override {
    spinner = text;
    shown.push_back(text);
  }
  void HideSpinner() override { spinner.clear(); }
  void ShowProgress(const std::string& message, LoadingType, std::function<void()> onCancel) override {
    progress = message;
    cancel = std::move(onCancel);
    // Progress messages join the spinners in this list, and hiding takes nothing out, so a test
    // can still find a popup that has already gone.
    shown.push_back(message);
  }
  void SetProgress(float, const std::string&) override {}
  void HideProgress() override { progress.clear(); }
  bool HasHiddenProgress() const override { return false; }
  void ShowNotice(const std::string& message) override { notice = message; }
  void HidePopup() override { notice.clear(); }
};

// The whole app below its screens, on an empty device.
class ProjectWorld : public BackendFixture {
 public:
  using Model = SceneProjectDataManager;

  ProjectWorld() {
    RegisterSceneObjectTemplates(*app);
    popups = CreateObject("popups").AddComponent<Popups>();
    // The binding below refers to this one object, so it has to survive each change of scene.
    app->KeepAcrossScenes(popups->Owner());
    app->Bindings().Bind<IPopupLayer>().ToInstance(*popups);
    for (const char* name : {"LoadingScene", "WebInterface"}) app->RegisterScene(name, [](AppScene&) {});
  }

  // Opens the screen on which the project is edited.
  void OpenEditor(const std::string& roomID) {
    auto room = std::make_shared<RoomDB>(roomID);
    room->HostID = "owner";
    backend().GameDataModule->SetCurrentRoom(room);
    app->RegisterScene("Editor", [](AppScene& scene) {
      SimpleBuildModeInstaller::InstallBindings(scene, scene.CreateObject("TheWorld"));
      auto& editor = scene.CreateObject("Editor").AddComponent<NoEditor>();
      scene.Bindings().Bind<IEditorHub>().ToInstance(editor);
    });
    app->LoadScene("Editor");
    // The step gives the load time to happen, so that callers find the editor's bindings through
    // Get.
    app->Step(0.05f);
  }

  template <class T>
  T& Get() {
    return app->ActiveScene().Bindings().Get<T>();
  }
  Model& model() { return Get<Model>(); }
  std::string FileOf(const std::string& roomID) { return *Locations::Instance().ProjectFile(roomID); }

  template <class Event>
  bool RunUntilRaised() {
    // Listening begins only with this call, so an event raised earlier is missed. The handle must
    // live until the return, as the listener writes to a local variable.
    bool isRaised = false;
    auto listening = Listen<Event>([&](const Event&) { isRaised = true; });
    return RunUntil([&] { return isRaised; });
  }

  Ref<Popups> popups;
};

}  // namespace Mokura
