#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/Overlay.h"

namespace Engine {

class Canvas;
class UIRect;

// Gathers the pictures of many elements in few batches: one joins an earlier batch of its texture unless it
// would then lie below something that it covers. Clipping is done here, by cutting, so that it splits
// nothing.
class BatchBuilder {
 public:
  // `bounds` holds all of the piece.
  void Add(const OverlayList& piece, const Rect& bounds, const std::optional<Rect>& clip);
  void MoveTo(OverlayList& list);

 private:
  struct Batch {
    OverlayBatch key;
    std::vector<OverlayVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Rect> covered;
    Rect bounds;
  };
  Batch& BatchFor(const OverlayBatch& key, const Rect& bounds);
  static void Append(Batch& batch, const OverlayList& piece, const OverlayBatch& part, const Rect* cut);

  std::vector<Batch> batches_;
};

Matrix4 CanvasToWorld(const Canvas& canvas);  // from the lists' space, whose origin is its bottom left corner

// Draws all elements below a root canvas: its own list, then one for each canvas inside it.
std::vector<std::shared_ptr<OverlayList>> DrawCanvas(Canvas& canvas);

}  // namespace Engine
