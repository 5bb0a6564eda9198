#include "core/state/AsyncProcessor.h"

#include "engine/scene/App.h"

void AsyncProcessor::OnComponentCreated() { GetApp().KeepAcrossScenes(Owner()); }
