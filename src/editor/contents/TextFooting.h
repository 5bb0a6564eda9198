#pragma once
#include <string>

namespace Mokura {
class TextBase;
}

namespace Mokura::Editor {

// Letters spread about the middle of their text. This gives it others and moves it so that they stand where
// the former ones stood: neither further lines nor a comma sink into the ground. Nobody is told yet.
void KeepFooting(TextBase& text, const std::string& newLetters, const std::string& newFont);

}  // namespace Mokura::Editor
