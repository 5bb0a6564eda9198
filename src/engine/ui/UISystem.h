#pragma once
#include <vector>

#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"

namespace Engine {

// Lays out all canvases once a frame and hands their pictures to the renderer. An app service, made by the
// first canvas.
class UISystem {
 public:
  explicit UISystem(App& app);

  void Add(Canvas& canvas);
  std::vector<Canvas*> Canvases() const;  // the outermost ones that are active

  // Layout of everything now, rather than at the end of the frame. For one part: UIRect::Rebuild.
  void Update();
  // What the canvases show now: for pictures that are taken in the middle of a frame.
  std::vector<std::shared_ptr<const OverlayList>> Lists();

 private:
  std::vector<Canvas*> LayOut();  // the canvases
  std::vector<Canvas*> Refresh();

  App& app_;
  std::vector<Ref<Canvas>> canvases_;
  uint32_t version_ = 0;
  Subscription layout_;
};

}  // namespace Engine
