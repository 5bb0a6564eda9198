/*
 * Has its owner object kept when the app scene changes.
 */
#include "core/state/AsyncProcessor.h"

#include "engine/scene/App.h"

namespace Mokura {

void AsyncProcessor::OnComponentCreated() { GetApp().KeepAcrossScenes(Owner()); }

}  // namespace Mokura
