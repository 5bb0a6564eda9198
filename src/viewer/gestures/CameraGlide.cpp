#include "viewer/gestures/CameraGlide.h"

#include <cmath>

namespace Mokura::Viewer {

namespace {

constexpr float speed = 22;  // of what is left, the share taken in a second; most of it within a tenth

CameraGlide::Step operator*(const CameraGlide::Step& step, float share) {
  return {step.turn * share, step.shift * share, step.zoom * share};
}

bool IsTiny(const CameraGlide::Step& step) {
  constexpr float degrees = 0.02f, metres = 0.0005f;
  return glm::length(step.turn) < degrees && glm::length(step.shift) < metres && std::abs(step.zoom) < metres;
}

}  // namespace

void CameraGlide::Add(const Step& step) {
  rest_.turn += step.turn;
  rest_.shift += step.shift;
  rest_.zoom += step.zoom;
  isMoving_ = true;
}

CameraGlide::Step CameraGlide::Take(float seconds) {
  Step step = IsTiny(rest_) ? rest_ : rest_ * (1 - std::exp(-speed * seconds));
  rest_.turn -= step.turn;
  rest_.shift -= step.shift;
  rest_.zoom -= step.zoom;
  isMoving_ = !(rest_.turn == Vec2(0) && rest_.shift == Vec2(0) && rest_.zoom == 0);
  return step;
}

}  // namespace Mokura::Viewer
