#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "core/Engine.h"
#include "core/project/Instantiable.h"
#include "core/project/RecordList.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

// Fades a whole object. Its materials need not know transparency: while it fades, each renderer shows copies
// of one transparent material in the colours and pictures of its own ones. Before and after it has its own
// materials, also when it has faded away: whoever lets it vanish hides it in `onComplete`.
class ObjectFader : public Component {
 public:
  // A renderer that fades.
  struct MaterialOwner {
    Ref<Renderer> MRenderer;
    std::vector<MaterialPtr> PreviousMaterials;  // in the order of the renderer's slots, like the copies
    std::vector<MaterialPtr> FadeMaterials;
    float CurrentOpacity = 0;
    float startOpacity = 0;  // of the running fade

    void CreateFadeMaterials();
    void SetOpacity(float opacity);
    void Restore();
  };

  // A canvas in the object, which fades as one.
  struct CanvasOwner {
    Ref<CanvasGroup> group;
    float startOpacity = 0;
  };

  // Ends the fade that runs; its `onComplete` is then never called. A length of 0 ends at the next tween
  // update, a negative one at once.
  void FadeTo(float alpha, float duration, float delay = 0, Ease ease = Ease::Linear,
              std::function<void()> onComplete = {});
  void SetMaterialsToFade();
  void RestoreMaterials();
  // Shows what has changed in the object's own materials, also in the middle of a fade.
  void ReassignFadeMaterial();
  bool IsFaded() const { return isFaded; }  // the last fade ended below 1
  bool IsFading() const { return fade_.IsRunning(); }

  void OnComponentCreated() override { RestoreMaterials(); }  // a copy of an object that was fading

 private:
  void SetOpacity(float alpha, float progress);
  void Finish(float alpha);

  std::vector<MaterialOwner> materialOwners;  // empty while the renderers' own materials are in place
  std::vector<CanvasOwner> canvasOwners;      // as long as those
  Tween fade_;
  bool isFaded = false;
  bool hasVanished_ = false;
};

// Remembers which records of 3D objects are shown with a fade of their own. One for the process.
class ObjectFaderValidator : public Component {
 public:
  using Object3DList = std::shared_ptr<const RecordList<Object3DData>>;

  static ObjectFaderValidator& Instance();
  // The records of the scene that is shown now.
  void AddToList(Object3DList data3DList, int sceneId);
  bool GetObjectFromList(const Object3DData& object3D) const;

  void OnComponentCreated() override;

 private:
  static Ref<ObjectFaderValidator> instance;
  Object3DList prevActiveObject, availableObjectToFade;
};

}  // namespace Mokura
