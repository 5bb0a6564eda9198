#pragma once
#include <string>

namespace Mokura {
class TextBase;
}

namespace Mokura::Editor {

// Letters spread about the middle of their text. Before it gets others, this moves the text along so that its
// last line stays where it is: what stands on the ground doesn't sink in.
void KeepFooting(TextBase& text, const std::string& newLetters, const std::string& newFont);

}  // namespace Mokura::Editor
