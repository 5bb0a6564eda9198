#pragma once

namespace Mokura::Editor {

// How far something has been turned since it was taken hold of, out of the angles at which it is seen.
class TurnCounter {
 public:
  void Start(float degrees);
  void Follow(float degrees);
  void Reset() { *this = {}; }

  bool IsStarted() const { return isStarted_; }
  float StartAngle() const { return start_; }
  bool GrowsAngle() const { return growsAngle_; }  // the way round that it has been turned
  float Share() const;                             // of a full turn, that way round

 private:
  bool isStarted_ = false, hasMoved_ = false, growsAngle_ = true;
  float start_ = 0, relative_ = 0;  // degrees, 0 to 360
};

}  // namespace Mokura::Editor
