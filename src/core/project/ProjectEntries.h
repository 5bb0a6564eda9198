#pragma once
#include <string>
#include <string_view>

#include "core/Engine.h"
#include "engine/base/Bytes.h"
#include "engine/data/Zip.h"

namespace Mokura {

// Far beyond what people make: texts and small pictures, all of which are unpacked at once.
constexpr ZipLimits ProjectFileLimits{.entries = 4096, .entryBytes = 16 << 20, .totalBytes = 128 << 20};

// The text entries of a project file: UTF-8 after a byte-order mark.
Bytes TextEntry(std::string_view text);
// Without what surrounds the text: white space at both ends and, before it, marks (also the traces of marks
// that some tool took for letters) and control characters.
std::string_view EntryText(ByteView entry);
// The same for scripts, whose lines end plainly then, whichever system's editor has written them.
std::string ScriptText(ByteView entry);

}  // namespace Mokura
