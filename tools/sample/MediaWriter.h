#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "engine/images/Picture.h"

namespace Mokura {

// Files for the app to play.
namespace MediaWriter {

constexpr int sampleRate = 44100;

// From -1 to 1; left and right take turns.
Engine::Result<void> WriteSound(const std::string& path, const std::vector<float>& samples);
// All pictures have the size of the first one: even numbers of pixels.
Engine::Result<void> WriteVideo(const std::string& path, int frameCount, int framesPerSecond,
                                const std::function<Engine::Picture(int frame)>& draw);

}  // namespace MediaWriter

}  // namespace Mokura
