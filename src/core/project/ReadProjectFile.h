#pragma once
#include "core/project/PmokLoader.h"

namespace Mokura {

// PmokLoader::Read for a file. Any thread; large projects take too long for a frame.
Result<PmokLoader::PMOKDataPtr> ReadProjectFile(const std::string& path);

}  // namespace Mokura
