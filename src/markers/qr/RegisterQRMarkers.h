#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura::Markers {

// The templates "QR/GenerateMarkerSimpleBuildMode" and "QR/QRGenerator".
void RegisterQRMarkers(App& app);

}  // namespace Mokura::Markers
