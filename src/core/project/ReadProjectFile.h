#pragma once
#include "core/project/PmokLoader.h"

namespace Mokura {

// PmokLoader::Read for a file. Any thread; large projects take too long for a frame.
Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path);

// For a file from anywhere, which may be of another kind.
inline constexpr const char* unreadableProject =
    "This file can't be opened. It is damaged, or not a Mokura project.";
// For the file of a project that is known, with the reader's own words.
std::string ExplainUnreadable(const std::string& failure);

}  // namespace Mokura
