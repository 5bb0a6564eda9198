#pragma once
#include "Harbour.h"

namespace Mokura {

// The scanner's own list of markers, with their pictures, in "Markers".
Engine::Result<void> MakeMarkers(const PmokLoader::PMOKData& harbour, const Harbour::Toys& toys,
                                 const std::string& resources);

}  // namespace Mokura
