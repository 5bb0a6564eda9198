#pragma once

namespace Mokura::Web {

// What a page that draws its own AR asks of the app.
namespace AREvent {

struct ActiveOnAR {
  bool active;
};
struct PlaceAR {};
struct ResetAR {};

}  // namespace AREvent

}  // namespace Mokura::Web
