#pragma once
#include <vector>

#include "engine/base/Result.h"
#include "engine/math/Geometry.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace Engine {

class App;

// A place in the session's space: metres, y up, the origin on the floor where the session began.
struct ARPose {
  Vec3 position{0};
  Quaternion rotation = Identity;

  Vec3 ToWorld(Vec3 point) const { return position + rotation * point; }
};

// How a camera's picture comes about, in pixels of that picture; (0, 0) is its bottom left.
struct ARLens {
  Vec2 size{0};
  Vec2 focalLength{0};
  Vec2 center{0};  // where the line of sight meets the picture

  static ARLens WithFieldOfView(Vec2 size, float verticalDegrees);
  Vec2 ToPicture(Vec3 point) const;        // of the camera's own space, z forward
  Vec3 ToDirection(Vec2 inPicture) const;  // z is 1
};

// A level surface, as far as it has been seen. It grows while the camera looks around.
struct ARPlane {
  int id = 0;
  Plane surface;
  MeshPtr seen;  // in the session's space, facing up; its uvs are metres
  float area = 0;
};

// What a device knows at one moment.
struct ARFrame {
  bool isTracking = false;  // the camera's place is known
  ARPose camera;
  ARLens lens;
  TexturePtr picture;  // none before the camera has begun
  std::vector<ARPlane> planes;
  std::vector<Vec3> points;  // on things that the camera has seen, the newest last
  float newlySeen = 0;       // square metres of surfaces, since the frame before
};

// A picture with its pixels and where it was taken from, for whoever looks for things in it.
struct ARSnapshot {
  Picture picture;
  ARLens lens;  // for this picture's size
  ARPose camera;
};

// A camera, and what its device finds out about the surroundings. ARSession drives it.
class ARDevice {
 public:
  enum class Support { Unsupported, NeedsInstall, Ready };

  virtual ~ARDevice() = default;
  virtual Support CheckSupport() { return Support::Ready; }
  virtual Result<void> Install() { return {}; }
  // False for one that doesn't know where it is: it stands still in the session's space, and what it sees
  // moves. It finds no planes.
  virtual bool TracksMotion() const { return true; }

  virtual Result<void> Begin(App& app) = 0;
  virtual void End() = 0;
  virtual void Update(ARFrame& frame, float seconds) = 0;  // once a frame between those two
  virtual void Forget() {}                                 // what it knows of the surroundings
  // What the frame's texture shows.
  virtual Picture ReadPicture() = 0;

  // For looks at surfaces and points that nobody wants.
  bool findsPlanes = true, findsPoints = true;
};

}  // namespace Engine
