/*
 * Adds a hidden note and a component on the same parent that, with every update, measures how long
 * a wanted camera has gone without a picture and shows or hides the note accordingly.
 */
#include "viewer/ar/CameraNote.h"

#include "engine/ar/ARSession.h"
#include "engine/scene/App.h"
#include "ui/panels/FloatingControls.h"

namespace Mokura::Viewer {

namespace {

class CameraWatch final : public Component {
 public:
  Ref<SceneObject> note;

  void OnUpdate() override {
    constexpr double patience = 4;  // seconds; cameras begin slowly
    const auto& session = GetApp().Service<ARSession>();
    double now = GetApp().Time().Now();
    // Each of these cases starts the wait anew; zero means that no time was stored yet. After a
    // last picture at 10 s the note shows once 14 s are past, and goes with the next picture.
    if (!session.IsWanted() || session.Frame().picture || lastPicture_ == 0) lastPicture_ = now;
    note->SetActive(now - lastPicture_ > patience);
  }

 private:
  double lastPicture_ = 0;
};

}  // namespace

void AddCameraNote(SceneObject& parent) {
  constexpr float edge = 12;
  UIRect& note =
      AddFloatingNote(parent, "The camera gives no picture. Is it connected, and not in use elsewhere?")
          .frame;
  note.Pin(Anchor::Center, {0, 0}).FitContent(true, true).StayInParent(edge);
  note.Owner().SetActive(false);
  parent.AddComponent<CameraWatch>().note = note.Owner();
}

}  // namespace Mokura::Viewer
