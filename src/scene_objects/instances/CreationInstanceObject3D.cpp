/*
 * Places a 3D object by its record and then chooses its animation: the clip the record names, the
 * one already running, or the default clip after a short wait.
 */
#include "scene_objects/instances/CreationInstanceObject3D.h"

#include <cstring>

#include "assets/objects/CustomComponentAnimationController.h"

namespace Mokura {

void CreationInstanceObject3D::WriteState(Object3DData& record) {
  // A name once recorded is kept. An empty one is filled from originalName, or from the object's
  // name if that is empty too.
  if (!record.nameObject.empty()) return;
  const std::string& id = GetComponentMetaData()->metaData.originalName;
  record.nameObject = id.empty() ? Owner().Name() : id;
}

bool CreationInstanceObject3D::FadesInSlowly(const Instantiable& record) const {
  return ObjectFaderValidator::Instance().GetObjectFromList(dynamic_cast<const Object3DData&>(record));
}

void CreationInstanceObject3D::OnVisible(const Object3DData& record, bool isImmediate) {
  Place(record, isImmediate);
  ShowAnimation(record.animation);
}

void CreationInstanceObject3D::ShowAnimation(const Object3DDataAnimation& animation) {
  // A delayed start left from the previous scene would otherwise set in during this one.
  animationStart_.Stop();
  if (!customComponentAnimationController) {
    customComponentAnimationController = GetComponent<CustomComponentAnimationController>();
  }
  auto* controller = customComponentAnimationController.Get();
  if (!controller) return;
  WrapMode mode = animation.playback == "Loop"    ? WrapMode::Loop
                  : animation.playback == "Clamp" ? WrapMode::Once
                                                  : WrapMode::Default;
  const bool isPlaying = controller->CheckIsPlayingAnimation();
  // A running controller without a list is left alone, even if the record names a clip.
  if (isPlaying && !controller->HasList()) return;
  // A new object plays nothing yet, and would begin with its default clip.
  if (!animation.name.empty()) return controller->PlayAnimation(animation.name, mode, 1);
  if (isPlaying) {
    // The steps of an instruction go on with the movement of the step before.
    SceneInfoDataPtr scene = CurrentScene();
    // Letter case doesn't matter: "Step 2" and "step 2" both keep the animation running.
    if (!scene || strcasestr(scene->SceneInfo->sceneAlias.c_str(), "step")) return;
    controller->StopAnimation();
  }
  animationStart_ = After(0.1, [this, mode] {
    auto* player = customComponentAnimationController.Get();
    // Something else may have started a clip during the wait, and that one goes on.
    if (player && !player->CheckIsPlayingAnimation()) player->PlayAnimation("", mode, 1);
  });
}

}  // namespace Mokura
