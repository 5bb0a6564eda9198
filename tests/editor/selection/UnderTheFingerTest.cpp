/*
 * Taps one object in the middle of the screen and lists who takes it for what is there: scripts
 * that listen for taps, the editor's hit test, the viewer's actions, a button and the room of the
 * AR session. The fixture builds the camera and all that takes part in a tap once. Finders() then
 * makes a fresh object, changes one thing about it, taps and asks each in turn. The table in the
 * test tells which of them depends on the box, the mesh, the tag, the layer or the instance.
 */
#include "core/events/InteractionEvents.h"
#include "core/project/ObjectActions.h"
#include "editor/CreationManager.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/ui/TestScreen.h"
#include "interactions/IMRaycaster.h"
#include "interactions/library_objects/AnimationTriggerCollider.h"
#include "scene_objects/PlacedWorld.h"
#include "scene_objects/instances/CreationInstanceDummy.h"
#include "viewer/ar/ARGestures.h"
#include "viewer/ar/ARSystem.h"
#include "viewer/gestures/GesturesManager.h"

namespace Mokura::Editor {

namespace {

// Counts its calls, so a count above zero after the tap tells that the viewer reached the object.
class Actions : public Component, public ITapActions {
 public:
  int count = 0;
  void NextAction() override { ++count; }
};

// An object in the middle of the screen, and all who ask what is there.
class UnderTheFinger : public TestScreen {
 protected:
  UnderTheFinger() {
    MakeProject(app);
    auto& machine = app.CreateObject("Machine").AddComponent<Interactions::InteractionMachine>();
    camera = Viewer::BuildViewerCamera(app.ActiveScene());
    // Ten units back from the origin and looking along z, so an object left at the origin is in
    // view.
    camera->Owner().SetPosition({0, 0, -10});
    camera->Owner().SetRotation(Identity);
    app.CreateObject("Taps").AddComponent<Interactions::IMRaycaster>(
        [&](auto& made) { made.interactionMachine = machine; });
    app.Service<ARSession>().UseDevice(std::make_unique<SimulatedRoom>(""));
    SceneObject &place = app.CreateObject("Place"), &indicator = app.CreateObject("Indicator");
    app.CreateObject("Hands").AddComponent<Viewer::ARGestures>([&](Viewer::ARGestures& made) {
      made.objectEdit = place;
      made.objectAREdit = place;
      made.indicator = indicator;
      made.cam = *camera;
    });
    Frame();
  }
  // Cleared by hand, as it is reached through its name and not through a member that goes with the
  // fixture.
  ~UnderTheFinger() override { PlacedObjects::Clear(); }

  // Who takes the object for what is there.
  std::string Finders(const std::function<void(SceneObject& object, SceneObject& look)>& change) {
    SceneObject& object = app.CreateObject("Object");
    // The mesh sits on a child and the box on its parent, so a case can take away either without
    // the other.
    SceneObject& look = app.CreateObject("Look", &object);
    look.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
    object.AddComponent<BoxCollider>();
    // The cases find it again as a CreationInstance, to destroy it or to mark it as hidden.
    object.AddComponent<CreationInstanceDummy>();
    auto& actions = object.AddComponent<Actions>();
    auto& pressed = object.AddComponent<Interactions::AnimationTriggerCollider>();
    pressed.defaultType = Interactions::AnimationTriggerCollider::ToggleObjects;
    // The change comes after all parts are there, and the frame after it lets it take effect
    // before the tap.
    change(object, look);
    Frame();

    std::string finders;
    Vec2 middle(200, 150);
    // Writes during the tap, before the others are asked, so "scripts" comes first in the result.
    // The order of the others is that of the checks below.
    auto listening = Listen<TapEvent>([&](const auto& event) {
      if (&event.Hit == &object) finders += "scripts ";
    });
    Tap(middle);
    // Gives what the tap set off half a second to finish before the counts and flags are read.
    app.Run(0.5);
    if (CreationManager::GetHitObject(camera->ScreenRay(middle), Layer::Mask(Layer::Default)) == &object) {
      finders += "editor ";
    }
    if (actions.count) finders += "viewer ";
    if (pressed.boolActive) finders += "button ";
    if (app.Service<ARSession>().Room()->isTouchTaken({.position = middle})) finders += "room ";
    // Gone before the next case, which puts its own object in the same place.
    Destroy(object);
    Frame();
    return finders;
  }

  Ref<Camera> camera;
};

}  // namespace

TEST_F(UnderTheFinger, EachFindsWhatItIsFor) {
  struct {
    const char* what;
    std::function<void(SceneObject& object, SceneObject& look)> change;
    const char* finders;
  } cases[] = {
      {"a placed object", [](auto&, auto&) {}, "scripts editor viewer button room "},
      {"without a box", [](auto& object, auto&) { Destroy(*object.template GetComponent<BoxCollider>()); },
       "scripts editor "},
      {"without a mesh", [](auto&, auto& look) { look.SetActive(false); }, "scripts viewer button room "},
      {"only a trigger",
       [](auto& object, auto& look) {
         // With the mesh off as well, the box is all that is left to find. Compared with the case
         // above, being a trigger costs it the viewer alone.
         look.SetActive(false);
         object.template GetComponent<BoxCollider>()->isTrigger = true;
       },
       "scripts button room "},
      {"not placed", [](auto& object, auto&) { Destroy(*object.template GetComponent<CreationInstance>()); },
       "viewer button room "},
      {"hidden", [](auto& object, auto&) { object.SetTag("hidden"); }, "viewer button room "},
      {"fading away",
       [](auto& object, auto&) { object.template GetComponent<CreationInstance>()->IsHidden = true; },
       "scripts viewer button room "},
      {"not in the open scene", [](auto& object, auto&) { object.SetLayerRecursively(Layer::TempLayer); },
       ""},
      {"the ground in AR", [](auto& object, auto&) { object.SetLayerRecursively(Viewer::BaseMoveLayer()); },
       "scripts button "},
      {"the world itself", [](auto& object, auto&) { object.SetTag("theWorld"); },
       "scripts editor viewer button "},
      {"behind the camera",
       [](auto& object, auto&) {
         // The camera stands at -10 and looks towards larger z, so -20 lies behind it.
         object.SetPosition({0, 0, -20});
       },
       ""},
  };
  for (auto& test : cases) EXPECT_EQ(Finders(test.change), test.finders) << test.what;
}

}  // namespace Mokura::Editor
