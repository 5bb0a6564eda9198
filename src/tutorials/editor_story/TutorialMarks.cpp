/*
 * Puts hints into the room and onto the screen: a pulsing outline where an object must go, a
 * bouncing arrow, and finger marks. Outline and arrow are scene objects held here, each with a
 * looping tween that is stopped before its object is destroyed. The finger marks are handed to the
 * widget root, which shows and hides them. The arrow's template has to be registered before the
 * first arrow is shown.
 */
#include "tutorials/editor_story/TutorialMarks.h"

#include "core/device/TabletDetector.h"
#include "editor/gizmo/HandleLooks.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Tutorials {

namespace {

const char* const arrowTemplate = "WorldArrow";

MaterialPtr OutlineMaterial() {
  // A new one for each ghost, because the ghost's tween changes its width.
  auto material = std::make_shared<Material>("Mokura/Outline", "highlight");
  material->SetColor("_OutlineColor", {254 / 255.0f, 99 / 255.0f, 0, 0.3f});
  material->SetFloat("_Outline", 0.005f);
  return material;
}

void ShowMarks(std::vector<GestureTutor::GestureMark> marks) {
  for (auto& mark : marks) {
    mark.Delay = 0.5f;
    mark.Duration = 1;
    mark.Ease = Ease::OutQuart;
  }
  WidgetProxy::Root().ShowGestureTutor(marks);
}

}  // namespace

// Only its looks: nothing else may take it for a second object.
void TutorialMarks::CreateTargetGhost(const SceneObject& original, const Pose& pose) {
  DestroyTargetGhost();
  SceneObject& ghost = CreateObject("TargetFinishObject");
  // Copying the children leaves behind the components that sit on the object itself.
  for (SceneObject* part : original.Children()) Instantiate(*part, &ghost);
  ghost.SetPosition(pose.position);
  ghost.SetRotation(FromEuler(pose.rotation));
  ghost.SetLocalScale(pose.scale);
  ghost.SetLayerRecursively(Layer::Tools);
  for (Collider* collider : ghost.GetComponentsInChildren<Collider>(true)) Destroy(*collider);

  MaterialPtr outline = OutlineMaterial();
  // The renderers share one material, so a single tween makes the whole outline pulse.
  for (MeshRenderer* renderer : ghost.GetComponentsInChildren<MeshRenderer>(true)) {
    renderer->materials = {outline};
  }
  ghostTween_ =
      Tween::Between(ghost, 0.005f, 0.01f, TabletDetector::TabletDevice() ? 1 : 0.1f, [outline](float width) {
        outline->SetFloat("_Outline", width);
      }).SetLoops(-1, LoopType::Yoyo);
  targetGhost_ = ghost;
}

void TutorialMarks::DestroyTargetGhost() {
  ghostTween_.Kill();
  if (targetGhost_) Destroy(*targetGhost_);
  targetGhost_ = nullptr;
}

void TutorialMarks::ShowWorldArrow(Vec3 position) {
  // Made at the first call and kept while hidden, so that later calls just move it.
  if (!worldArrow_) worldArrow_ = Instantiate(*App::Current().LoadTemplate(arrowTemplate));
  worldArrow_->SetActive(true);
  worldArrow_->SetPosition(position + Up);
  // The old tween would pull the arrow back to its former place. The new one swings between 1 and
  // 0.5 times `Up` above the position.
  worldArrowTween_.Kill();
  worldArrowTween_ = Tween::Position(*worldArrow_, position + Up * 0.5f, 0.5f).SetLoops(-1, LoopType::Yoyo);
}

void TutorialMarks::HideWorldArrow() {
  if (worldArrow_) worldArrow_->SetActive(false);
}

// Each pair is a start and an end: both fingers meet at (0, -100), which is a pinch.
void TutorialMarks::ShowZoomOutMark() { ShowMarks({{{100, 0}, {0, -100}}, {{-100, -200}, {0, -100}}}); }
void TutorialMarks::ShowSwipeMark(bool isToRight) {
  float start = isToRight ? -100 : 100;
  ShowMarks({{{start, -100}, {-start, -100}}});
}
// Two fingers side by side, each moving 200 to the right.
void TutorialMarks::ShowPanMark() { ShowMarks({{{-50, -100}, {150, -100}}, {{-100, -100}, {100, -100}}}); }
void TutorialMarks::ShowCameraTopMark() { ShowMarks({{{100, 100}, {100, -100}}}); }
void TutorialMarks::HideGestureMark() { WidgetProxy::Root().HideGestureTutor(); }

void TutorialMarks::Clear() {
  HideGestureMark();
  DestroyTargetGhost();
  worldArrowTween_.Kill();
  if (worldArrow_) Destroy(*worldArrow_);
  // Empty again, so the next arrow is made from the template and not looked for in a destroyed
  // object.
  worldArrow_ = nullptr;
}

void TutorialMarks::RegisterTemplates(App& app) {
  app.RegisterTemplate(arrowTemplate, [](SceneObject& root) {
    SceneObject& look = root.GetApp().CreateObject("Look", &root);
    look.SetLocalEulerAngles({180, 0, 0});  // points down, with its tip at the root
    look.SetLocalPosition({0, 0.52f, 0});
    look.SetLocalScale(Vec3(0.4f));
    look.AddComponent<MeshRenderer>([](MeshRenderer& renderer) {
      renderer.mesh = Editor::LiftArrow();
      renderer.materials = {Editor::HandleMaterial(Color::White)};
    });
    // Comes last, so that it reaches the child as well.
    root.SetLayerRecursively(Layer::Tools);
  });
}

}  // namespace Mokura::Tutorials
