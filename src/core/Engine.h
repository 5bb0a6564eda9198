#pragma once
// The app speaks the engine's names without a prefix. Include this first in the headers of the app's modules.

namespace Engine {}
namespace Mokura {
using namespace Engine;
}
