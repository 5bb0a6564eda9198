#pragma once
#include <string>
#include <string_view>

#include "core/Engine.h"
#include "engine/base/Bytes.h"

// The text entries of a project file: UTF-8 after a byte-order mark.
namespace Mokura {

Bytes TextEntry(std::string_view text);
// Without what surrounds the text: white space at both ends and, before it, marks (also the traces of marks
// that some tool took for letters) and control characters.
std::string_view EntryText(ByteView entry);

}  // namespace Mokura
