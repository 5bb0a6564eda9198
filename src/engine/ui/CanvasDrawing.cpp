/*
 * Turns the element tree of a root canvas into overlay lists, one for the root and one for each
 * nested canvas reached. CanvasWalk goes down from parent to child, carrying transform, alpha,
 * clip and layer. Each graphic's drawing is cached in its node and made anew only when something
 * it depends on has changed. BatchBuilder then cuts the drawings to the clip and merges them into
 * few batches without changing what lies on top; MoveTo writes these out once the walk is done.
 */
#include "engine/ui/CanvasDrawing.h"

#include <algorithm>
#include <deque>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/UINode.h"
#include "engine/ui/UIPainter.h"

namespace Engine {

namespace {

bool Holds(const Rect& outer, const Rect& inner) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.width <= outer.x + outer.width &&
         inner.y + inner.height <= outer.y + outer.height;
}

Rect Common(const Rect& a, const Rect& b) {
  // Rectangles that don't meet give a size of 0, not a negative one.
  Vec2 min = glm::max(a.Min(), b.Min()), size = glm::max(glm::min(a.Max(), b.Max()) - min, Vec2(0));
  return {min.x, min.y, size.x, size.y};
}

Rect Union(const Rect& a, const Rect& b) {
  Vec2 min = glm::min(a.Min(), b.Min()), size = glm::max(a.Max(), b.Max()) - min;
  return {min.x, min.y, size.x, size.y};
}

Rect BoundsOf(std::span<const OverlayVertex> vertices) {
  Vec2 min(1e30f), max(-1e30f);
  for (const OverlayVertex& vertex : vertices) {
    min = glm::min(min, Vec2(vertex.position));
    max = glm::max(max, Vec2(vertex.position));
  }
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// Four corners in turn, sides along the axes.
bool IsStraight(const OverlayVertex* quad) {
  Vec3 a = quad[0].position, b = quad[1].position, c = quad[2].position, d = quad[3].position;
  return a.x == b.x && b.y == c.y && c.x == d.x && d.y == a.y && a.z == b.z && b.z == c.z;
}

// Moves the corners of a straight quad into the room; what the corners carry follows. False: nothing is left.
bool Cut(OverlayVertex* quad, const Rect& room) {
  // Copied, because the loop overwrites the quad while later corners still need the original
  // values.
  const OverlayVertex corner = quad[0], above = quad[1], beside = quad[3];
  Vec2 origin = corner.position, size(beside.position.x - origin.x, above.position.y - origin.y);
  if (size.x == 0 || size.y == 0) return false;
  Vec2 low(1e30f), high(-1e30f);
  for (int i = 0; i < 4; ++i) {
    Vec2 position = glm::clamp(Vec2(quad[i].position), room.Min(), room.Max());
    // For a quad from x 0 to 100 and a room that begins at 25, the left corners move to 25 with a
    // share of 0.25, so a uv running from 0 to 1 begins at 0.25 there.
    Vec2 share = (position - origin) / size;
    auto follow = [&](Vec2 at, Vec2 atBeside, Vec2 atAbove) {
      return at + (atBeside - at) * share.x + (atAbove - at) * share.y;
    };
    quad[i].uv = follow(corner.uv, beside.uv, above.uv);
    quad[i].boxPoint = follow(corner.boxPoint, beside.boxPoint, above.boxPoint);
    quad[i].position = Vec3(position, quad[i].position.z);
    low = glm::min(low, position);
    high = glm::max(high, position);
  }
  // A quad wholly outside is pressed flat against the room's edge and has no extent left.
  return low.x < high.x && low.y < high.y;
}

}  // namespace

// Straight quads are cut here instead of carrying a clip, so they can share a batch with unclipped
// ones.
void BatchBuilder::Add(const OverlayList& piece, const Rect& bounds, const std::optional<Rect>& clip) {
  if (clip && !clip->Overlaps(bounds)) return;
  bool isCut = clip && !Holds(*clip, bounds);
  Rect visible = isCut ? Common(bounds, *clip) : bounds;
  for (const OverlayBatch& part : piece.batches) {
    OverlayBatch key = part;
    // What is turned can't be cut: it is clipped when drawn.
    if (isCut && !IsStraight(&piece.vertices[piece.indices[part.firstIndex]])) {
      key.hasClip = true;
      key.clip = *clip;
    }
    Append(BatchFor(key, visible), piece, part, isCut && !key.hasClip ? &*clip : nullptr);
  }
}

// Looks back from the newest batch and stops at the first that fits or that covers the new area. A
// piece may join an older batch only if nothing drawn after it lies in its way. Given an image
// batch and then a text batch, another image with the same texture joins the first if it is clear
// of the text; if it overlaps the text, it needs a third batch to stay on top.
BatchBuilder::Batch& BatchBuilder::BatchFor(const OverlayBatch& key, const Rect& bounds) {
  auto fits = [&](const Batch& batch) {
    return batch.key.texture == key.texture && batch.key.isGlyphs == key.isGlyphs &&
           batch.key.hasClip == key.hasClip && (!key.hasClip || batch.key.clip == key.clip);
  };
  auto covers = [&](const Batch& batch) {
    // The joint bounds are a quick test; the single areas decide, since the bounds also take in
    // gaps between them.
    return batch.bounds.Overlaps(bounds) && std::any_of(batch.covered.begin(), batch.covered.end(),
                                                        [&](auto& area) { return area.Overlaps(bounds); });
  };
  auto found = std::find_if(batches_.rbegin(), batches_.rend(),
                            [&](const Batch& batch) { return fits(batch) || covers(batch); });
  bool isNew = found == batches_.rend() || !fits(*found);
  Batch& batch = isNew ? batches_.emplace_back(Batch{key, {}, {}, {}, bounds}) : *found;
  batch.covered.push_back(bounds);
  batch.bounds = Union(batch.bounds, bounds);
  return batch;
}

// All pieces are made of quads: four vertices and six indices each.
void BatchBuilder::Append(Batch& batch, const OverlayList& piece, const OverlayBatch& part, const Rect* cut) {
  for (uint32_t index = part.firstIndex; index < part.firstIndex + part.indexCount; index += 6) {
    auto first = uint32_t(batch.vertices.size());
    // The first index of each six must point at the first of four consecutive vertices, which are
    // copied as a block.
    const OverlayVertex* quad = &piece.vertices[piece.indices[index]];
    batch.vertices.insert(batch.vertices.end(), quad, quad + 4);
    if (cut && !Cut(&batch.vertices[first], *cut)) {
      batch.vertices.resize(first);
      continue;
    }
    for (uint32_t corner : {0, 1, 2, 0, 2, 3}) batch.indices.push_back(first + corner);
  }
}

void BatchBuilder::MoveTo(OverlayList& list) {
  for (Batch& batch : batches_) {
    // Happens when every quad of the batch was cut away.
    if (batch.indices.empty()) continue;
    batch.key.firstIndex = uint32_t(list.indices.size());
    batch.key.indexCount = uint32_t(batch.indices.size());
    auto first = uint32_t(list.vertices.size());
    // Batch indices count from 0, so they are shifted by the vertices already in the list: after 8
    // vertices, index 2 becomes 10.
    for (uint32_t index : batch.indices) list.indices.push_back(first + index);
    list.vertices.insert(list.vertices.end(), batch.vertices.begin(), batch.vertices.end());
    list.batches.push_back(std::move(batch.key));
  }
  batches_.clear();
}

namespace {

// Shifts coordinates measured from the pivot to ones measured from the lower left corner: for a
// 390 x 844 frame with a central pivot, (0, 0) becomes (195, 422).
Matrix4 FromCorner(const Canvas& canvas) {
  const UIRect& frame = canvas.Frame();
  return glm::translate(Matrix4(1), Vec3(frame.Size() * frame.Pivot(), 0));
}

// One walk through the tree of a root canvas.
class CanvasWalk {
 public:
  explicit CanvasWalk(Canvas& root) : root_(root) {}

  std::vector<std::shared_ptr<OverlayList>> Run() {
    Begin(root_);
    Draw(root_.Frame(), {FromCorner(root_), 1, {}, 0});
    std::vector<std::shared_ptr<OverlayList>> lists;
    for (Layer& layer : layers_) {
      layer.batches.MoveTo(layer.list);
      lists.push_back(std::make_shared<OverlayList>(std::move(layer.list)));
    }
    return lists;
  }

 private:
  struct Layer {
    OverlayList list;
    BatchBuilder batches;
  };
  // Passed down by value, so what one element changes reaches its descendants but not its
  // siblings.
  struct Surroundings {
    Matrix4 toList;
    float alpha;
    std::optional<Rect> clip;
    size_t layer;
  };

  // Space, transform and depth test come from the root, because the walk computes all positions in
  // the root's coordinates; only the order is the nested canvas's own.
  void Begin(const Canvas& canvas) {
    OverlayList& list = layers_.emplace_back().list;
    list.isOnScreen = root_.IsOnScreen();
    list.toWorld = CanvasToWorld(root_);
    list.layer = root_.Owner().GetLayer();
    list.order = canvas.order;
    list.testsDepth = root_.space == CanvasSpace::World && !root_.isInFront;
  }

  void Draw(UIRect& element, Surroundings around) {
    UINode& node = UINode::Of(element);
    if (node.canvasGroup) {
      around.alpha = node.canvasGroup->alpha * (node.canvasGroup->ignoreParentGroups ? 1 : around.alpha);
    }
    if (node.control) around.alpha *= node.control->Alpha();
    // Leaves out the whole subtree, nested canvases included, so these get no list.
    if (around.alpha <= 0) return;
    if (node.graphic) DrawElement(node, around);
    // Comes after the element's own graphic, which its clip therefore doesn't touch.
    if (node.clip) Clip(element, node, around);
    for (UIRect* child : node.children) {
      UINode& below = UINode::Of(*child);
      Surroundings inside = around;
      inside.toList = around.toList * Compose(below.position, below.rotation, below.scale);
      if (below.canvas) {
        inside.clip.reset();
        // Must be read before Begin adds the layer, as it is the index the new one will get. Alpha
        // still carries over from outside.
        inside.layer = layers_.size();
        Begin(*below.canvas);
      }
      Draw(*child, inside);
    }
  }

  void DrawElement(UINode& node, const Surroundings& around) {
    const Graphic& graphic = *node.graphic;
    Color color = graphic.Tint();
    color.a *= around.alpha;
    if (color.a <= 0 || IsOutOfSight(node, around)) return;
    // A drawing made whole stays valid under any clip; one that left out parts beyond its sight
    // must be redrawn when the clip changes.
    bool isSightOld = !node.isDrawnWhole && node.drawnSight != around.clip;
    if (node.isDrawingOld || isSightOld || node.drawnAt != around.toList || node.drawnIn != color) {
      node.drawing.vertices.clear();
      node.drawing.indices.clear();
      node.drawing.batches.clear();
      node.drawing.isOnScreen = layers_[0].list.isOnScreen;
      UIPainter painter(node.drawing, around.toList, root_.PixelsPerUnit(), color);
      painter.SetSight(around.clip);
      graphic.Draw(painter, graphic.Frame().Area());
      node.isDrawnWhole = painter.IsComplete();
      node.drawnSight = around.clip;
      node.drawnBounds = BoundsOf(node.drawing.vertices);
      node.drawnAt = around.toList;
      node.drawnIn = color;
      node.isDrawingOld = false;
    }
    if (!node.drawing.vertices.empty()) {
      layers_[around.layer].batches.Add(node.drawing, node.drawnBounds, around.clip);
    }
  }

  // Known only for what was drawn once and has moved since: then it needn't be drawn at its new place.
  static bool IsOutOfSight(const UINode& node, const Surroundings& around) {
    const Matrix4 &then = node.drawnAt, &now = around.toList;
    // Equal first two columns mean the element has only been shifted, so its old bounds can be
    // moved along. Bounds from x 10 to 60, shifted by -100, end at -40 and miss a clip that begins
    // at 0. The caller then returns early and leaves drawnAt paired with the cached drawing.
    if (!around.clip || node.isDrawingOld || !node.isDrawnWhole || then[0] != now[0] || then[1] != now[1])
      return false;
    Vec2 move(now[3] - then[3]);
    const Rect& bounds = node.drawnBounds;
    return !around.clip->Overlaps({bounds.x + move.x, bounds.y + move.y, bounds.width, bounds.height});
  }

  static void Clip(const UIRect& element, const UINode& node, Surroundings& around) {
    Rect area = element.Area();
    const Insets& margin = node.clip->margin;
    Vec3 a = TransformPoint(around.toList, {area.x + margin.left, area.y + margin.bottom, 0});
    Vec3 b = TransformPoint(around.toList,
                            {area.x + area.width - margin.right, area.y + area.height - margin.top, 0});
    // The minimum and absolute value keep the rectangle valid when a negative scale swaps the
    // corners.
    Vec2 min = glm::min(Vec2(a), Vec2(b)), size = glm::abs(Vec2(b) - Vec2(a));
    Rect clip{min.x, min.y, size.x, size.y};
    around.clip = around.clip ? Common(*around.clip, clip) : clip;
  }

  Canvas& root_;
  std::deque<Layer> layers_;
};

}  // namespace

Matrix4 CanvasToWorld(const Canvas& canvas) {
  // Undoes the corner shift first, then goes from the canvas's local space to the world.
  return canvas.Owner().LocalToWorld() * glm::inverse(FromCorner(canvas));
}

std::vector<std::shared_ptr<OverlayList>> DrawCanvas(Canvas& canvas) { return CanvasWalk(canvas).Run(); }

}  // namespace Engine
