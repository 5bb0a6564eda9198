/*
 * Sets up the scene around the web page: a 3D picture for behind it, and three full-size states
 * for start-up, loading and errors. They are handed to the WebviewManager, which gets references
 * to the objects it has to switch. At first the start-up state is visible and the other two are
 * inactive.
 */
#include "app/scenes/AppScenes.h"
#include "engine/render/Camera.h"
#include "engine/render/MainCamera.h"
#include "loading/LoadingLook.h"
#include "viewer/environment/Surroundings.h"
#include "web/WebviewManager.h"

namespace Mokura {

namespace {

constexpr int meadow = 2;

// What is seen behind the page: all of it goes while that shows the room.
SceneObject& AddPicture3D(AppScene& scene) {
  SceneObject& picture = scene.CreateObject("Camera3D");
  Camera& eye = AddMainCamera(scene, &picture);
  eye.Owner().SetPosition({8, 4, 8});
  eye.Owner().SetLocalEulerAngles({8, -135, 0});
  auto surroundings = Viewer::BuildSurroundings(scene, eye);
  surroundings.landscape.currentLandscapeValue = meadow;
  // Landscape and sky become children of the camera's object, so that switching off this one
  // object hides them together with the camera.
  surroundings.landscape.Owner().SetParent(&picture);
  surroundings.skydome.Owner().SetParent(&picture);
  return picture;
}

VerticalLayout& AddState(Canvas& canvas, const char* name, const char* title, LoadingMark mark) {
  SceneObject& state = AddElement(canvas, name).Fill().Owner();
  VerticalLayout& column = AddLoadingLook(state, mark).column;
  AddCentredLabel(column, title, TextLook::Title);
  return column;
}

}  // namespace

void AddStudio(AppScene& scene, Canvas& canvas) {
  auto& shell =
      scene.CreateObject("Studio").AddComponent<Web::WebviewManager>([&](Web::WebviewManager& made) {
        made.cam3D = AddPicture3D(scene);
        AddState(canvas, "StartUp", "Mokura", LoadingMark::App);
        // Found by the name given to AddState, which returns the column inside and not the state
        // itself. Both names have to match.
        made.startUpPanel = canvas.Owner().FindChild("StartUp");
        AddLoadingRing(AddState(canvas, "Loading", "Opening your project", LoadingMark::Project));
        made.loadingPanel = canvas.Owner().FindChild("Loading");
        made.loadingPanel->SetActive(false);

        auto& error = AddState(canvas, "Error", "The workshop can't be shown", LoadingMark::App);
        AddCentredLabel(error, "Its page doesn't answer.", TextLook::Body).color = CurrentTheme().quietText;
        AddElement(error, "Space").Prefer({-1, 4});
        made.reloadButton = AddButton(error, "Try again", ButtonLook::Primary, Icon::Refresh);
        made.errorPanel = *canvas.Owner().FindChild("Error");
        // Switched off after its content has been added, as with the loading state.
        made.errorPanel->SetActive(false);
      });
  shell.deviceSpec = shell.Owner().AddComponent<Web::DeviceSpec>();
}

}  // namespace Mokura
