#pragma once

namespace Engine {

// From now on the toolkit's input method is one that types each letter as it is, but thinks about it for a
// while, in which the toolkit goes on. Or it composes words of them, which Return confirms.
void UseSlowInputMethod(double seconds, bool composes = false);
bool HasSlowInputMethod();  // whether this program has it, not another one

}  // namespace Engine
