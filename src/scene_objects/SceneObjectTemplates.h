#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

// Tells the app how the placed objects of each kind look; the managers load them by path. Once, when the app
// starts.
void RegisterSceneObjectTemplates(App& app);
