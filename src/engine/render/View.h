#pragma once
#include <optional>
#include <vector>

#include "engine/render/Environment.h"
#include "engine/render/Mesh.h"
#include "engine/render/Overlay.h"

namespace Engine {

class Fingerprint;
class Material;

// Where a picture is taken from.
struct ViewPoint {
  Vec3 position{0};
  Vec3 forward{0, 0, 1};
  bool isOrthographic = false;
  float zoom = 1;  // half the picture's height over the height of a thing of 1 m, 1 m away
  Matrix4 worldToClip{1};
  Matrix4 clipToWorld{1};

  bool Sees(const Bounds& bounds) const;  // may be true for a box that is just outside
};

// One sub-mesh to draw.
struct DrawItem {
  const Mesh* mesh;
  uint32_t subMesh;
  const Material* material;
  Matrix4 toWorld;
  Bounds bounds;               // in the world
  std::optional<Color> color;  // in place of the material's "_Color"
  int order = 0;
  bool castsShadows = true;
  bool receivesShadows = true;
  bool isInSight = true;  // else only its shadow may be
};

struct SunLight {
  Vec3 direction{0, -1, 0};  // in which it shines
  Vec3 color{0};             // linear, with its intensity
  float shadowStrength = 0;  // 0: no shadows
  bool hasSoftShadows = true;
};

struct LocalLight {
  Vec3 position;
  float range;  // 0: it shines from afar, the same everywhere
  Vec3 color;   // linear, with its intensity
  Vec3 direction;
  float innerCosine = -1, outerCosine = -2;  // of a spot's cone; a point light shines everywhere
};

enum class ClearMode { Sky, Color, DepthOnly, Nothing };

// Everything that one camera shows, ready to be drawn: the scene as plain data.
struct View {
  static constexpr size_t MaxLocalLights = 8;

  ViewPoint from;
  Texture* target = nullptr;  // null: the screen
  int width = 0, height = 0;  // of the whole target
  Rect area;                  // the part that is drawn, in pixels
  float pixelsPerPoint = 1;   // for lines of the same width on any screen
  ClearMode clearMode = ClearMode::Sky;
  Color background;

  std::vector<DrawItem> items;
  std::vector<const OverlayList*> overlays;
  SunLight sun;
  std::vector<LocalLight> lights;
  Sky sky;
  AmbientLight ambient;
  int textureHalvings = 0;
  bool isRefined = false;  // drawn with the best smoothing in place of the quick one
  // The target's picture will fill the screen: where that is smoothed as a whole, once is enough.
  bool isSmoothedOnScreen = false;

  // How much larger errors may be where thousands of things are seen: nobody looks at each. It hardly changes
  // while the view turns, and then few things at a time. Usually 1.
  float Coarseness() const;

  // All that its picture depends on, but for the pixels of textures.
  void AddTo(Fingerprint& fingerprint) const;
};

}  // namespace Engine
