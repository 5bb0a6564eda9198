#pragma once

namespace Mokura {

// The ids of the markers that come with the app. Their projects have the same.
namespace AppMarkers {

inline constexpr const char *harbour = "little-harbour", *whale = "harbour-whale", *gull = "harbour-gull",
                            *question = "harbour-question", *lamp = "harbour-lamp", *key = "harbour-key";
inline constexpr const char* code = "markerqr02";  // shows whatever project its code names

}  // namespace AppMarkers

}  // namespace Mokura
