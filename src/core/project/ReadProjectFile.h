#pragma once
#include "core/project/PmokLoader.h"

namespace Mokura {

// PmokLoader::Read for a file. Any thread; large projects take too long for a frame.
Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path);

// What to tell people of a failure: plain words, then the reader's own.
std::string ExplainUnreadable(const std::string& failure);

}  // namespace Mokura
