#pragma once
#include "core/Engine.h"
#include "engine/render/Material.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"

namespace Mokura::Tutorials {

struct Pose {
  Vec3 position{0}, rotation{0}, scale{1};  // in the world; degrees
};

// What the editor's tutorial shows in the room and on the glass: where something must go, what is meant, and
// how fingers move. Each is gone with `Clear`.
class TutorialMarks {
 public:
  // The outline of an object at another place; it takes that of the one before.
  void CreateTargetGhost(const SceneObject& original, const Pose& pose);
  void DestroyTargetGhost();
  SceneObject* Ghost() const { return targetGhost_.Get(); }

  void ShowWorldArrow(Vec3 position);  // bounces above it
  void HideWorldArrow();

  void ShowZoomOutMark();
  void ShowSwipeMark(bool isToRight);
  void ShowPanMark();
  void ShowCameraTopMark();
  void HideGestureMark();

  void Clear();

  static void RegisterTemplates(App& app);

 private:
  Ref<SceneObject> targetGhost_, worldArrow_;
  Tween ghostTween_, worldArrowTween_;
};

}  // namespace Mokura::Tutorials
