#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ar/ARDevice.h"
#include "engine/input/Input.h"

namespace Engine {

// A picture that lies or hangs in the room.
struct RoomPrint {
  TexturePtr picture;
  float width = 0.3f;  // metres; the height follows from the picture
  ARPose pose;         // as TrackedImage has it

  // Flat on the sideboard; on the table there is room for eight.
  static RoomPrint OnSideboard(TexturePtr picture);
  static RoomPrint OnTable(TexturePtr picture, int place);
  // All places for prints, beginning with those on the table. Two are on the sideboard, one is on the sofa.
  static constexpr int SideboardPlace = 8, SofaPlace = 10, Places = 11;
  static RoomPrint At(TexturePtr picture, int place);
  // High pictures are narrower there, so that they don't cover each other.
  static float WidthOnTable(int pictureWidth, int pictureHeight);
};

// Stands in for a device's camera and its sense of place: a small furnished room, drawn by a camera that
// drags and the arrow keys turn and W A S D move. None of it is part of the scene.
class SimulatedRoom : public ARDevice {
 public:
  explicit SimulatedRoom(std::string modelFile);
  ~SimulatedRoom() override;

  // How the device answers. MOKURA_AR=unsupported|install|failing chooses at the start.
  Support support = Support::Ready;
  bool installFails = false;

  // A drag that begins with this touch belongs to somebody else, to its end.
  std::function<bool(const Touch&)> isTouchTaken;
  // While it says so, drags and keys move nothing.
  std::function<bool()> isResting;
  void SetPrints(std::vector<RoomPrint> prints);
  // Prints of these picture files in place of all others, one for each place; "" leaves it free. They appear
  // when another thread has read them.
  void LayPrints(std::vector<std::string> files);

  // The camera, for tests and pictures. It stays within the room.
  ARPose Camera() const;
  void MoveCamera(Vec3 position, Vec3 lookAt);
  // Where it begins: in the middle of the room, with space ahead.
  void ReturnToMiddle() { MoveCamera({0, 1.5f, 0}, {0, 1.25f, 1}); }
  // Where each print really is, as the tracker should find it.
  const std::vector<RoomPrint>& Prints() const;

  Support CheckSupport() override { return support; }
  Result<void> Install() override;
  Result<void> Begin(App& app) override;
  void End() override;
  void Update(ARFrame& frame, float seconds) override;
  void Forget() override;
  Picture ReadPicture() override;

 private:
  void TakeNewPrints();

  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace Engine
