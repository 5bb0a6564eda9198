/*
 * Carries a frame's camera, shadow, light and sky values to the shaders, in whole vectors and
 * matrices whose order has to match the shader's block.
 */
#pragma once
#include "engine/math/Math.h"

namespace Engine {

// The Frame block of common.glsl.
struct FrameValues {
  Matrix4 worldToClip, clipToWorld, worldToShadow;
  Vec4 farShadow;
  Vec4 shadowTexels;
  Vec4 cameraPosition, cameraForward;
  Vec4 towardsSun, sunColor;
  Vec4 ambient[9];
  Vec4 mirroredAbove, mirroredAround, mirroredBelow;
  // As many as View::MaxLocalLights.
  Vec4 lightPosition[8], lightColor[8], lightDirection[8];
  Vec4 pictureSize;
  Vec4 skyTop, skyHorizon, skyGround;
};

}  // namespace Engine
