#pragma once
#include "core/project/PmokLoader.h"

namespace Mokura {

// PmokLoader::Read for a file. Any thread; large projects take too long for a frame.
Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path);

inline constexpr const char* unreadableProject = "This project can't be opened. Its file is damaged.";
// The same with the reader's own words.
std::string ExplainUnreadable(const std::string& failure);

}  // namespace Mokura
