#pragma once
#include "core/Engine.h"
#include "engine/scene/App.h"

namespace Mokura::Markers {

// The templates "QR/GenerateMarkerSimpleBuildMode", "QR/QRGenerator" and "QR/TextureWithQRCode".
void RegisterQRMarkers(App& app);

}  // namespace Mokura::Markers
