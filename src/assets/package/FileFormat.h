#pragma once
#include <string>

#include "assets/package/MokRecords.h"
#include "engine/base/Result.h"
#include "engine/images/Picture.h"

namespace Mokura {

// What a new package is made from.
struct MokContent {
  Bytes data;             // the model file
  std::string resultURL;  // the file to write; it ends in ".mok" afterwards
  std::string fileType;   // empty: "fbx"
  MokuraMetadata metadata;
  MaterialListData materiallistdata;
  AnimationData animationData;
  Picture icon;
};

// How packages of one version are laid out. Both directions follow this table.
struct FileFormat {
  int version;
  bool keepsKeyInRecords;  // else the key and the initialisation vector are plain bytes
  bool hasFolders;         // pictures and materials are entries of their own, else one entry holds all
  bool checksHash;
  bool namesPicturesByHash;  // else by their entry
  bool needsIcon;
  bool hasSlice;  // only one part of the model is enciphered

  // The model's enciphered part, the same in all packages.
  static size_t SliceOffset();
  static size_t SliceLength();

  Result<LoadedMokData> OpenMokFromByteArray(ByteView package) const;
  Result<void> CreateMokFile(MokContent& content) const;
};

inline constexpr FileFormat FileFormat_V2{2, true, false, true, true, true, false};
inline constexpr FileFormat FileFormat_V3{3, false, true, true, true, true, false};
inline constexpr FileFormat FileFormat_V4{4, false, true, false, false, false, false};
inline constexpr FileFormat FileFormat_V5{5, false, true, false, false, false, true};
inline constexpr FileFormat FileFormat_V6{6, false, true, false, false, false, true};

// The version of a package; -1 when it can't be told.
int OpenMokVersion(ByteView package);
// Opens packages of the versions 3 to 6. Slow for large ones; any thread.
Result<LoadedMokData> OpenMokFromByteArray(ByteView package);
// Sets `resultURL` and the metadata's hash and file type. A file that was there stays when this fails.
Result<void> CreateMokFile(MokContent& content, int mokVersion = FILEACCESSOR_VERSION);

}  // namespace Mokura
