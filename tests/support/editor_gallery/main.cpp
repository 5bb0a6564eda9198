// editor_gallery FOLDER phone|tablet|desktop|WIDTHxHEIGHT STEP...: the editor with the sample project; a
// picture after each step. A step is the id of a menu, which opens it, or one of
//   press:NAME   a button, by its text or its object's name
//   select:NAME  a tap on the placed object whose name has this in it
//   tap:X,Y      in hundredths of the screen from the lower left corner
//   drag:X,Y,X,Y   from there to there
//   hover:X,Y    the mouse goes there
//   key:NAME     such as key:Escape
//   turn         the device lies on its side
//   wait:SECONDS
//   file:PATH    what the next file dialog answers
//   type:TEXT    into the field that has the cursor
//   new          a new project in place of the sample
//   edit:FILE    another one
//   view:FILE    and in the viewer
//   reopen       the project that is shown, as it is stored, in the viewer
//   scene:NAME   an app scene
#include <algorithm>
#include <cstring>

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/project/PlacedObject.h"
#include "engine/device/FileDialogs.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/ui/Toggle.h"
#include "support/AppGallery.h"

using namespace Mokura;

namespace {

class Gallery : public AppGallery {
 public:
  using AppGallery::AppGallery;

  void Edit(const std::string& file) {
    app.LoadScene("WebInterface");
    app.Run(0.2, 0.1f);
    auto opened = app.Service<ProjectOpener>().EditFile(file);
    if (!opened) std::fprintf(stderr, "%s\n", opened.Error().c_str());
    WaitForProject();
  }

  void Do(const std::string& step) {
    size_t colon = step.find(':');
    std::string kind = step.substr(0, colon), what = colon == step.npos ? "" : step.substr(colon + 1);
    if (kind == "press") {
      PressControl(what);
    } else if (kind == "select") {
      Select(what);
    } else if (kind == "tap") {
      Vec2 place{std::atof(what.c_str()), std::atof(what.substr(what.find(',') + 1).c_str())};
      Tap(place / 100.0f * app.Service<Screen>().Size());
    } else if (kind == "drag") {
      Drag(what);
    } else if (kind == "hover") {
      Vec2 place{std::atof(what.c_str()), std::atof(what.substr(what.find(',') + 1).c_str())};
      app.Service<Input>().PostMouseMove(place / 100.0f * app.Service<Screen>().Size());
    } else if (kind == "key") {
      Press(what);
    } else if (kind == "wait") {
      app.Run(std::atof(what.c_str()));
    } else if (kind == "file") {
      app.Service<FileDialogs>().Script(what);
    } else if (kind == "type") {
      app.Service<Input>().PostKey({.text = what}, true);
    } else if (kind == "turn") {
      auto& screen = app.Service<Screen>();
      screen.Set(int(screen.Size().y), int(screen.Size().x), screen.Dpi());
    } else if (kind == "new") {
      app.Service<ProjectOpener>().CreateProject();
      WaitForProject();
    } else if (kind == "edit") {
      Edit(what);
    } else if (kind == "view") {
      StartWithFile(what);
      RunUntil([&] { return !ShownScene().empty(); });
      app.Run(2, 0.1f);
    } else if (kind == "reopen") {
      std::string id = app.FindComponent<SceneProjectDataManager>()->GetProjectScene()->ProjectId;
      app.LoadScene("WebInterface");
      app.Run(0.2, 0.1f);
      app.Service<ProjectOpener>().ViewProject(id);
      RunUntil([&] { return IsOn("CreationViewerAR") && !ShownScene().empty(); });
      app.Run(2, 0.1f);
    } else if (kind == "scene") {
      app.LoadScene(what);
    } else {
      Raise(MenuEvents::MenuOpenEvent{step});
    }
    app.Run(1, 0.1f);
  }

 private:
  void WaitForProject() {
    app.Step(0.02f);
    RunUntil([&] { return IsOn("StudioSimpleBuildMode_CustomInteraction") && !ShownScene().empty(); });
    RunUntil([&] { return !app.FindObject("LoadingPanel"); });
    app.Run(1, 0.1f);
  }

  void Drag(const std::string& way) {
    Vec2 from, to;
    if (std::sscanf(way.c_str(), "%f,%f,%f,%f", &from.x, &from.y, &to.x, &to.y) != 4) return;
    auto& input = app.Service<Input>();
    for (int step = 0; step <= 20; ++step) {
      Vec2 place = glm::mix(from, to, float(step) / 20) / 100.0f * app.Service<Screen>().Size();
      input.PostTouch(1, step == 0 ? TouchPhase::Began : TouchPhase::Moved, place);
      app.Step(0.02f);
    }
    input.PostTouch(1, TouchPhase::Ended, to / 100.0f * app.Service<Screen>().Size());
    app.Step(0.02f);
  }

  void PressControl(const std::string& name) {
    Control* control = FindButton(name);
    if (!control) {
      if (SceneObject* object = app.FindObject(name)) control = object->GetComponentInChildren<Control>();
    }
    if (control) return Tap(Middle(*control));
    std::fprintf(stderr, "there is no button \"%s\"; there are:", name.c_str());
    for (auto* button : app.FindComponents<Button>())
      std::fprintf(stderr, " %s", button->Owner().Name().c_str());
    std::fprintf(stderr, "\n");
  }

  void Select(const std::string& name) {
    for (auto* placed : app.FindComponents<PlacedObject>()) {
      SceneObject& object = placed->GetSceneObject();
      if (object.Name().find(name) == std::string::npos) continue;
      return Tap(Vec2(Camera::Main(app)->WorldToScreen(object.Position())));
    }
    std::fprintf(stderr, "there is no object \"%s\"; there are:\n", name.c_str());
    for (auto* placed : app.FindComponents<PlacedObject>())
      std::fprintf(stderr, "  %s\n", placed->GetSceneObject().Name().c_str());
  }
};

}  // namespace

int main(int count, char** arguments) {
  auto profile = count > 3 ? DeviceNamed(arguments[2]) : std::nullopt;
  if (!profile) return std::fprintf(stderr, "usage: editor_gallery FOLDER DEVICE STEP...\n"), 2;
  Gallery gallery(arguments[1], *profile);
  std::string first = arguments[3];
  bool isElsewhere = first.starts_with("edit:") || first.starts_with("view:") || first.starts_with("scene:");
  if (!isElsewhere) gallery.Edit(ProjectOpener::Samples().at(0));
  for (int i = 3; i < count; ++i) {
    gallery.Do(arguments[i]);
    std::string name = arguments[i];
    name = name.substr(0, name.find('/'));
    std::ranges::replace_if(
        name, [](char c) { return std::strchr(":?* ", c) != nullptr; }, '-');
    gallery.Take(std::to_string(i - 2) + "-" + name);
  }
}
