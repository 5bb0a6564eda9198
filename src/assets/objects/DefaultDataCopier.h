#pragma once
#include <functional>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Brings the device the files that come with the app.
namespace DefaultDataCopier {

// The built-in bundles, which the device has after the first start of each version without any network. A new
// version clears their folder first, if `updateVersionNative`. `forceCopy`: although the version has them.
void ExecuteCopyDefaultData(Component& host, bool updateVersionNative, bool forceCopy,
                            std::function<void()> onFinish);
Routine copyDefaultData(bool updateVersionNative, bool forceCopy, std::function<void()> onFinish);
bool IsCopyingDefaultData();

// Those of the tutorials and samples, into "localFiles", where the app has others now. What the user has made
// or changed there stays.
Routine CopySampleProjects(std::function<void()> onFinish);

}  // namespace DefaultDataCopier

}  // namespace Mokura
