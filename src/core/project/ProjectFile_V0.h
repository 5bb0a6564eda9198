#pragma once
#include "core/project/PmokLoader.h"
#include "engine/data/Zip.h"

namespace Mokura {

// The oldest project files hold one scene and nothing else. They are still read, and written when asked for.
namespace ProjectFile_V0 {

inline constexpr int PMOKVersion = 0;

Result<PmokLoader::PMOKDataPtr> OpenPmok(const ZipReader& archive);
// Only the first scene is written.
Result<Bytes> EncodePmok(const PmokLoader::PMOKData& project);

// Older records of the server, in which lists may stand as objects: {"0": ..., "1": ...}.
Result<GameSaveManagerPtr> ConvertGameSaveManagerFromJson(std::string_view text);
PmokLoader::PMOKDataPtr ConvertGameSaveManagerToPMOK(GameSaveManagerPtr scene, const std::string& hostId,
                                                     const std::string& projectId);

}  // namespace ProjectFile_V0

}  // namespace Mokura
