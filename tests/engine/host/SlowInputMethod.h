#pragma once

namespace Engine {

// From now on the toolkit's input method is one that types each letter as it is, but thinks about it for a
// while, in which the toolkit goes on.
void UseSlowInputMethod(double seconds);

}  // namespace Engine
