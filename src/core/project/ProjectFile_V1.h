#pragma once
#include "core/project/PmokLoader.h"
#include "engine/data/Zip.h"

namespace Mokura {

// Project files as they are written today: one entry for each scene, script and thumbnail.
namespace ProjectFile_V1 {

inline constexpr int PMOKVersion = 1;

// Reads files of version 0 too. Fails when a scene, a script or the settings are damaged, or all scenes are
// missing, so that no later save loses them for good; damaged parts that can be made again are left out.
Result<PmokLoader::PMOKDataPtr> OpenPmok(const ZipReader& archive);
Result<Bytes> EncodePmok(PmokLoader::PMOKData& project, int fileVersion);

// Turns the 3D objects of the oldest layout, seven parallel lists, into records.
void ConvertV0ToV1(GameSaveManager& scene);
// A copy that has its 3D objects in both layouts.
GameSaveManagerPtr ConvertV1ToV0(const GameSaveManager& scene);

}  // namespace ProjectFile_V1

}  // namespace Mokura
