/*
 * Adds to the app driver what a user does in the editor: reaching it from home, tapping things by
 * text or name, dragging, and placing objects from the library. MakeProject comes first, because
 * Place, Anchor, Gizmo and the like need the editor's scene. Most steps let the app run on after
 * the touch, so that the next one meets finished movements. Shown turns the visible objects into
 * numbers, with which tests compare the project before and after playing, saving or reopening.
 */
#pragma once
#include <map>

#include "app/HomePage.h"
#include "app/RunningApp.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/PlacedObject.h"
#include "editor/CreationManager.h"
#include "editor/gizmo/GizmoController.h"
#include "editor/transform/TransformTool.h"
#include "engine/render/Camera.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

namespace Mokura {

// Somebody who makes projects by touches, on a screen wide enough for all buttons of a bar.
class Editing : public testing::Test, public AppDriver {
 protected:
  static constexpr const char* editorScene = "StudioSimpleBuildMode_CustomInteraction";

  explicit Editing(Display display = Display::Memory)
      : AppDriver({"large phone", 640, 800, 160, 0, 0, false}, display) {}

  void GoHome() {
    // The first call gets false and begins with the splash screen; later ones get true and load
    // the home page directly.
    app.LoadScene(std::exchange(hasStarted_, true) ? "WebInterface" : "Splashscreen");
    ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
    app.Run(0.5);
  }
  void BeginProject() { TellApp("edit"); }
  // From the home page on, with the name that it offers.
  void MakeProject() {
    GoHome();
    BeginProject();
    ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));
    app.Run(1);
    TapButton("Use this name");
  }
  // The scene's name is right before the project has been loaded, so a shown project scene and the
  // end of the loading panel are asked for, too.
  bool IsEditing() { return IsOn(editorScene) && !ShownScene().empty() && !app.FindObject("LoadingPanel"); }

  void TapButton(const std::string& text) {  // or toggle
    Label* label = nullptr;
    auto isThere = [&] {
      auto labels = app.FindComponents<Label>();
      // Texts outside of buttons and toggles are passed over, so a heading with the same words
      // isn't tapped. Among several matches the first one counts.
      auto found = std::ranges::find_if(labels, [&](Label* one) {
        SceneObject& object = one->Owner();
        return one->text == text &&
               (object.GetComponentInParent<Button>() || object.GetComponentInParent<Toggle>());
      });
      label = found == labels.end() ? nullptr : *found;
      return label != nullptr;
    };
    // A failure here ends only this method, before the missing label is used; the test itself goes
    // on.
    ASSERT_TRUE(RunUntil(isThere)) << text;
    Tap(Middle(*label));
    app.Run(0.7);
  }
  void TapNamed(const std::string& name) {
    Tap(Middle(*app.FindObject(name)->GetComponent<Button>()));
    app.Run(0.7);
  }
  Vec2 PointOf(Vec3 place) { return Vec2(Camera::Main(app)->WorldToScreen(place)); }
  void Drag(Vec2 from, Vec2 way) {
    auto& input = app.Service<Input>();
    input.PostTouch(1, TouchPhase::Began, from);
    app.Step(0.02f);
    // The way is cut into ten moves with a step of the app after each: {60, 0} arrives as 6, 12
    // and so on up to 60, not as one jump.
    for (int step = 1; step <= 10; ++step) {
      input.PostTouch(1, TouchPhase::Moved, from + way * (float(step) / 10));
      app.Step(0.02f);
    }
    input.PostTouch(1, TouchPhase::Ended, from + way);
    app.Run(0.7);
  }

  // Brings the text into view so that a tap can reach it. Nothing happens when no scrolling list
  // holds such a text.
  void ScrollToText(const std::string& text) {
    for (auto* label : app.FindComponents<Label>()) {
      auto* list = label->text == text ? label->Owner().GetComponentInParent<ScrollView>() : nullptr;
      if (list) list->ScrollTo(label->Frame());
    }
    app.Run(0.1);
  }
  // The name is looked for after its category has been opened, and both are scrolled to first, as
  // the lists can be longer than the screen.
  void Place(const std::string& name, Vec3 place, const std::string& category = "Furniture") {
    TapNamed("Add");
    TapButton("3D object");
    ScrollToText(category);
    TapButton(category);
    ScrollToText(name);
    TapButton(name);
    Tap(PointOf(place));
    app.Run(1.5);
  }

  static bool IsMirrored(const SceneObject& object) {
    Vec3 scale = object.LocalScale();
    // An odd number of negative axes mirrors: (-1, 1, 1) gives -1. Two of them, as in (-1, -1, 1),
    // give 1 and are only a half turn.
    return scale.x * scale.y * scale.z < 0;
  }
  SceneObject* Anchor() { return app.FindComponent<Editor::CreationManager>()->AnchorObject(); }
  Editor::GizmoController& Gizmo() { return *app.FindComponent<Editor::TransformTool>()->globalGizmo; }
  // What is seen of the project, by uid.
  std::map<std::string, std::vector<float>> Shown() {
    std::map<std::string, std::vector<float>> objects;
    for (auto* data : app.FindComponents<ComponentMetaData>()) {
      SceneObject& object = data->Owner();
      if (!object.GetComponent<PlacedObject>() || object.Tag() == "hidden") continue;
      auto& values = objects[data->metaData.uid];
      // Nine numbers for an object: its position and where two points of its own space end up,
      // which shows turning and scaling as well.
      for (Vec3 part : {object.Position(), object.ToWorld({1, 0, 0}), object.ToWorld({0, 1, 0})}) {
        for (int i = 0; i < 3; ++i) values.push_back(part[i]);
      }
    }
    return objects;
  }

 private:
  bool hasStarted_ = false;
};

}  // namespace Mokura
