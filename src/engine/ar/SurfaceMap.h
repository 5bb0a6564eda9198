#pragma once
#include <map>
#include <set>
#include <vector>

#include "engine/ar/ARDevice.h"

namespace Engine {

// Puts level surfaces together from single places that a device has measured: one plane for each height, as
// a net of cells that have been seen.
class SurfaceMap {
 public:
  static constexpr float CellSize = 0.1f;  // metres

  void Add(Vec3 point, Vec3 normal);
  void Clear() { surfaces_.clear(); }
  // Those that are large enough to put something on. Returns the area that is new since the last call.
  float UpdatePlanes(std::vector<ARPlane>& planes);

 private:
  using Cell = std::pair<int, int>;
  struct Surface {
    int id;
    float height;
    std::set<Cell> cells;
    size_t shown = 0;  // cells in the plane's mesh
  };
  static MeshPtr MakeNet(const Surface& surface);

  std::vector<Surface> surfaces_;
  int lastId_ = 0;
};

}  // namespace Engine
