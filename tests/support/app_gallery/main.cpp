// app_gallery FOLDER [phone|tablet|desktop|viewer|home|editor ...]: pictures of the screens of the app, as a
// user meets them with the sample project and with a new one.
#include <algorithm>

#include "core/project/PlacedObject.h"
#include "editor/library/ObjectButton.h"
#include "engine/render/Camera.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "support/AppGallery.h"
#include "viewer/scenes/SceneScrollRect.h"

using namespace Mokura;

namespace {

// One tour of screens per method, all on the same app. Within a tour the order matters, as each
// step starts from the screen that the last one left.
class Gallery : public AppGallery {
 public:
  using AppGallery::AppGallery;

  void TakeViewer() {
    StartWithFile(ProjectOpener::Samples().at(0));
    app.Step(0.02f);  // the screen comes at its end
    Take("1-splash");
    RunUntil([&] { return IsOn("CreationViewerAR"); });
    app.Run(0.3, 0.1f);
    Take("2-opening");
    RunUntil([&] { return !ShownScene().empty(); });
    app.Run(3, 0.1f);
    Take("3-scene-1");
    TakePhotos();
    TakeAnnotation();
    auto& strip = *app.FindComponent<Viewer::SceneScrollRect>();
    // The first scene has its picture already, and names count from 1: index 1 gives "3-scene-2".
    for (size_t i = 1; i < strip.GetSceneButtons().size(); ++i) {
      strip.GetSceneButtons()[i]->switchSceneButton->Click();
      app.Run(3, 0.1f);
      Take("3-scene-" + std::to_string(i + 1));
    }
  }

  void TakePhotos() {
    PressButton("PhotoButton");
    Take("4-photo-panel");
    PressButton("Shutter");
    Take("4-photo");
    for (int i = 0; i < 2; ++i) Press("Escape");
    app.Run(1, 0.1f);
  }

  void TakeAnnotation() {
    // Each point is tapped where the camera shows it at that moment. Escape comes once, after the
    // last annotation, not between them.
    for (auto& point : app.FindComponent<AnnotationManager>()->Annotations) {
      Vec3 place = Camera::Main(app)->WorldToScreen(point->Owner().Position());
      Tap({place.x, place.y});
      app.Run(1, 0.1f);
      Take("4-annotation-" + point->Number());
    }
    Press("Escape");
    app.Run(1, 0.1f);
  }

  // The camera is looked up at each call, so the tap follows the view as it is now.
  void TapOn(Vec3 place) {
    Vec3 point = Camera::Main(app)->WorldToScreen(place);
    Tap({point.x, point.y});
  }
  // The button of the editor's menus with this name.
  void PressButton(const char* name) {
    // A tap at the button's place on the screen, not a Click() on the object. An object of this
    // name with a Button must exist by now.
    Tap(Middle(*app.FindObject(name)->GetComponent<Button>()));
    app.Run(1, 0.1f);
  }

  void TakeEditor() {
    app.LoadScene("WebInterface");
    app.Run(0.2, 0.1f);
    app.Service<ProjectOpener>().CreateProject();
    RunUntil([&] { return !ShownScene().empty(); });
    app.Run(3, 0.1f);
    Take("7-editor-name");
    FindButton("Use this name")->Click();
    app.Run(1, 0.1f);
    Take("7-editor-new");
    PressButton("Add");
    Take("7-editor-add");
    FindButton("3D object")->Click();
    app.Run(1, 0.1f);
    Take("7-editor-recent");
    Tap(Middle(*FindButton("Furniture")));
    app.Run(2, 0.1f);
    Take("7-editor-library");
    // Without a card in the library this tap is left out, and the pictures after it are still
    // taken.
    if (auto* card = app.FindComponent<Editor::ObjectButton>()) Tap(Middle(*card));
    app.Run(1, 0.1f);
    Take("7-editor-placing");
    TapOn({1, 0, 1});
    app.Run(2, 0.1f);
    Take("7-editor-placed");
    // 0.3 above the spot where the object was put, to meet the object and not the floor under it.
    TapOn({1, 0.3f, 1});
    app.Run(1, 0.1f);
    TapOn({1, 0.3f, 1});
    app.Run(1, 0.1f);
    Take("7-editor-selected");
    Press("Escape");
    app.Run(1, 0.1f);
    PressButton("Menu");
    Take("7-editor-menu");
    FindButton("Save")->Click();
    app.Run(1, 0.1f);
    TakeSample();
  }

  // Also part of the "editor" tour, which calls it last; it starts from WebInterface again, so
  // nothing of the new project is needed here.
  void TakeSample() {
    app.LoadScene("WebInterface");
    app.Run(0.5, 0.1f);
    (void)app.Service<ProjectOpener>().EditFile(ProjectOpener::Samples().at(0));
    // Two waits: first for the editor with a scene shown, then until no LoadingPanel is left to
    // cover the picture.
    RunUntil([&] { return IsOn("StudioSimpleBuildMode_CustomInteraction") && !ShownScene().empty(); });
    RunUntil([&] { return !app.FindObject("LoadingPanel"); });
    app.Run(1, 0.1f);
    Take("8-sample");
    auto* strip = app.FindComponent<Viewer::SceneScrollRect>();
    strip->GetSceneButtons()[0]->contextButton->Click();
    app.Run(0.5, 0.1f);
    Take("8-sample-scene-menu");
    // Taps every object with "boat" in its name, in lower case; where there are several, one after
    // the other.
    for (auto* object : app.FindComponents<PlacedObject>()) {
      if (object->GetSceneObject().Name().find("boat") != std::string::npos)
        TapOn(object->GetSceneObject().Position());
    }
    app.Run(1, 0.1f);
    Take("8-sample-selected");
    app.LoadScene("WebInterface");
    app.Run(1, 0.1f);
    Take("8-home");
  }

  void TakeHome() {
    app.LoadScene("WebInterface");
    app.Run(2, 0.1f);
    Take("5-home");
    // A project that can't be loaded: the first picture comes shortly after the request, the next
    // once the message with its OK button is there.
    app.Service<ProjectOpener>().ViewProject("unknown");
    app.Run(0.4, 0.1f);
    Take("6-loading");
    RunUntil([&] { return FindButton("OK"); });
    app.Run(1, 0.1f);
    Take("6-loading-failed");
    FindButton("OK")->Click();
    app.Run(1, 0.1f);
    Take("6-loading-retry");
  }
};

}  // namespace

// Words after the folder may come in any order: those that DeviceProfile::Named() knows are
// devices, the others screens. "app_gallery out home tablet" takes only the home tour, on the
// tablet; a group that is left out means all of it.
int main(int count, char** arguments) {
  if (count < 2) {
    return std::fprintf(stderr, "usage: app_gallery FOLDER [phone|tablet|desktop|viewer|home|editor ...]\n"),
           2;
  }
  std::vector<std::string> devices, screens;
  for (int i = 2; i < count; ++i) {
    (DeviceProfile::Named(arguments[i]) ? devices : screens).push_back(arguments[i]);
  }
  if (devices.empty()) devices = {"phone", "tablet", "desktop"};
  auto isWanted = [&](const char* screen) {
    return screens.empty() || std::ranges::find(screens, screen) != screens.end();
  };
  for (auto& device : devices) {
    // A new app for each device, which begins at the splash screen; the tours wait until that has
    // led to WebInterface.
    Gallery gallery(arguments[1], DeviceProfile::Named(device).value());
    gallery.app.LoadScene("Splashscreen");
    gallery.RunUntil([&] { return gallery.IsOn("WebInterface"); });
    if (isWanted("editor")) gallery.TakeEditor();
    if (isWanted("viewer")) gallery.TakeViewer();
    if (isWanted("home")) gallery.TakeHome();
  }
}
