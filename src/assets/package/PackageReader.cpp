/*
 * Opens a package: finds its version, picks the layout for it and turns the zip entries into a
 * LoadedMokData. PackageReader goes through the archive once and only collects, because the
 * entries may come in any order. Finish then checks that the needed parts are there, deciphers the
 * model and puts it together. An entry that can't be read is skipped, so it makes the opening fail
 * only where Finish depends on it. The free OpenMokFromByteArray chooses the layout by the version
 * entry, while the member of FileFormat uses its own and doesn't look at that entry.
 */
#include <algorithm>

#include "assets/package/FileFormat.h"
#include "assets/package/SerializedRecord.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/data/Crypto.h"
#include "engine/data/Zip.h"

namespace Mokura {

namespace {

constexpr std::string_view TexturesFolder = "textures/", MaterialsFolder = "materials/",
                           MaterialDataFolder = "materialdata/";

// Texts begin with a byte-order mark of three bytes, which a few writers left out.
std::string_view TextOf(ByteView entry) {
  std::string_view text = AsText(entry);
  // A text that starts with a brace has no mark. The minimum keeps the cut inside a text shorter
  // than three bytes.
  if (!text.starts_with('{')) text.remove_prefix(std::min<size_t>(3, text.size()));
  size_t first = text.find_first_not_of(" \t\r\n");
  return first == text.npos ? std::string_view() : text.substr(first);
}

template <class T>
std::optional<T> ReadText(const std::string& name, std::string_view text) {
  Result<T> record = FromJson<T>(text);
  if (record) return record.Take();
  Logger::Warning("package entry " + name + ": " + record.Error());
  return std::nullopt;
}

// The name may be in any case. When several entries match, the last one that parses wins.
std::optional<MokVersion> ReadVersion(const ZipReader& archive) {
  std::optional<MokVersion> version;
  for (size_t i = 0; i < archive.Names().size(); ++i) {
    const std::string& name = archive.Names()[i];
    if (LowerCase(name) != "mokversion") continue;
    Result<Bytes> entry = archive.Read(i);
    if (!entry) continue;
    if (auto read = ReadText<MokVersion>(name, TextOf(*entry))) version = read;
  }
  return version;
}

// Reads one package, entry by entry.
class PackageReader {
 public:
  explicit PackageReader(const FileFormat& format) : format_(format) {}

  Result<LoadedMokData> Read(const ZipReader& archive) {
    for (size_t i = 0; i < archive.Names().size(); ++i) {
      const std::string& name = archive.Names()[i];
      if (name.ends_with('/')) continue;
      Result<Bytes> entry = archive.Read(i);
      if (!entry) {
        Logger::Warning("package entry " + name + ": " + entry.Error());
      } else if (!(format_.hasFolders && AddFolderEntry(name, *entry))) {
        // AddFolderEntry moves the content away only when it returns true, so the entry is still
        // whole here. Names lose their case only on this path; the folder names are compared as
        // they stand.
        AddEntry(LowerCase(name), entry.Take());
      }
    }
    return Finish();
  }

 private:
  // Returns true for every entry in one of the three folders, even when its text didn't parse, so
  // that AddEntry doesn't see it.
  bool AddFolderEntry(const std::string& name, Bytes& entry) {
    MaterialListData& materials = package_.materialListData;
    if (name.starts_with(TexturesFolder)) {
      std::string file = name.substr(name.rfind('/') + 1);
      // "textures/ab12.png" gives the id "ab12", unless the format names pictures by the MD5 of
      // their content. A file name without a dot is used whole.
      std::string id = format_.namesPicturesByHash ? Md5Hex(entry) : file.substr(0, file.rfind('.'));
      materials.imageList.push_back({std::move(id), std::move(entry)});
    } else if (name.starts_with(MaterialsFolder)) {
      if (auto read = ReadText<MaterialModel>(name, TextOf(entry))) materials.materialList.push_back(*read);
    } else if (name.starts_with(MaterialDataFolder)) {
      if (auto read = ReadText<MaterialData>(name, TextOf(entry))) materials.list.push_back(*read);
    } else {
      return false;
    }
    return true;
  }

  void AddEntry(const std::string& name, Bytes entry) {
    if (name == "mok3dcontent") {
      cipher_ = std::move(entry);
    } else if (name == "mokx") {
      remainder_ = std::move(entry);
    } else if (name == "info") {
      vector_ = ReadKey<FileInfo>(entry, &FileInfo::info);
    } else if (name == "creator") {
      key_ = ReadKey<FileCreator>(entry, &FileCreator::creator);
    } else if (name == "metadata.data") {
      metadata_ = ReadText<MokuraMetadata>(name, TextOf(entry));
    } else if (name == "materiallistdata") {
      package_.materialListData = FromByteArray<MaterialListData>(entry).value_or(MaterialListData());
    } else if (name == "animationdata") {
      package_.animationData = ReadAnimations(TextOf(entry));
    } else if (name == "icon.png") {
      Result<Picture> icon = DecodePicture(entry);
      if (icon) package_.icon = std::make_shared<Texture>(icon.Take(), "icon");
    }
  }

  // The key and the vector come as a record, as a serialised byte array or as the bare bytes of
  // the entry. The bare form is taken only in formats that don't check the hash; the others get an
  // empty result instead.
  template <class Record>
  Bytes ReadKey(ByteView entry, Bytes Record::*member) const {
    if (format_.keepsKeyInRecords) return FromByteArray<Record>(entry).value_or(Record()).*member;
    std::optional<Bytes> bytes = FromByteArray<Bytes>(entry);
    if (bytes) return std::move(*bytes);
    return format_.checksHash ? Bytes() : Bytes(entry.begin(), entry.end());
  }

  // Some packages with a slice have other characters before the list, and all of them have a list.
  std::optional<AnimationData> ReadAnimations(std::string_view text) const {
    if (!format_.hasSlice) return ReadText<AnimationData>("animationdata", text);
    // Tries to parse from each of the first ten positions. For "xx{...}" the tries at 0 and 1 fail
    // and the one at 2 gives the list.
    for (size_t skipped = 0; skipped < std::min<size_t>(10, text.size()); ++skipped) {
      Result<AnimationData> animations = FromJson<AnimationData>(text.substr(skipped));
      if (animations) return animations.Take();
    }
    Logger::Warning("package entry animationdata: not a list of clips");
    return AnimationData();
  }

  Result<LoadedMokData> Finish() {
    if (!metadata_ || !cipher_ || (format_.hasSlice && !remainder_)) {
      Logger::Error("Data not complete");
      return Failure{"Data not complete"};
    }
    // Without folders the pictures came inside one record with ids of their own; with folders they
    // got their ids as they were read.
    if (!format_.hasFolders) NamePicturesByHash();
    // The hash covers the enciphered bytes, so it is compared before deciphering.
    if (format_.checksHash && Md5Hex(*cipher_) != metadata_->fileHash) {
      Logger::Error("File hash different");
      return Failure{"File hash different"};
    }
    Result<Bytes> plain = DecryptAes(*cipher_, key_, vector_);
    if (!plain) return plain.AsFailure();
    package_.data = format_.hasSlice ? Splice(*plain) : plain.Take();
    package_.mokuraMetadata = std::move(*metadata_);
    package_.mokVersion = format_.version;
    // This also stands in for an icon that couldn't be decoded, so users of the package needn't
    // test for null.
    if (!package_.icon) package_.icon = std::make_shared<Texture>(Picture(1, 1), "icon");
    return std::move(package_);
  }

  // Puts the deciphered slice back where the writer cut it out. With an offset of 100, a slice of
  // 50 bytes and a remainder of 950, the slice becomes bytes 100 to 149 of a model of 1000.
  Bytes Splice(const Bytes& slice) {
    Bytes& whole = *remainder_;
    size_t offset = FileFormat::SliceOffset();
    if (whole.size() >= offset) whole.insert(whole.begin() + offset, slice.begin(), slice.end());
    return std::move(whole);
  }

  void NamePicturesByHash() {
    MaterialListData& materials = package_.materialListData;
    for (ImageModel& image : materials.imageList) {
      std::string id = Md5Hex(image.imageData);
      for (MaterialModel& material : materials.materialList) {
        for (MaterialTexProperty& slot : material.materialTexProperties) {
          // Slots are matched by the picture's old id, so the picture itself gets its new id only
          // after this loop over the materials.
          if (slot.imageId == image.imageId) slot.imageId = id;
        }
      }
      image.imageId = id;
    }
  }

  // Only referred to, so the format must outlive the reader.
  const FileFormat& format_;
  LoadedMokData package_;
  std::optional<MokuraMetadata> metadata_;
  // Optional, so that Finish can tell a missing entry from an empty one.
  std::optional<Bytes> cipher_, remainder_;
  Bytes key_, vector_;
};

Result<ZipReader> OpenArchive(ByteView package) {
  Result<ZipReader> archive = ZipReader::Open(package);
  if (!archive) return Failure{"Cannot read that as a ZipFile"};
  return archive;
}

}  // namespace

// Writer and reader both ask the settings at each call. A package opens correctly only with the
// offset it was written with, since the package doesn't record it.
size_t FileFormat::SliceOffset() { return static_cast<size_t>(Settings::Number("packageSliceOffset")); }
size_t FileFormat::SliceLength() { return static_cast<size_t>(Settings::Number("packageSliceLength")); }

Result<LoadedMokData> FileFormat::OpenMokFromByteArray(ByteView package) const {
  Result<ZipReader> archive = OpenArchive(package);
  if (!archive) return archive.AsFailure();
  return PackageReader(*this).Read(*archive);
}

int OpenMokVersion(ByteView package) {
  Result<ZipReader> archive = OpenArchive(package);
  if (!archive) return -1;
  std::optional<MokVersion> version = ReadVersion(*archive);
  return version ? version->fileAccessorV : -1;
}

Result<LoadedMokData> OpenMokFromByteArray(ByteView package) {
  Result<ZipReader> archive = OpenArchive(package);
  if (!archive) return archive.AsFailure();
  std::optional<MokVersion> version = ReadVersion(*archive);
  if (!version) return Failure{"the package has no version"};
  // Version 2 is not in this list and ends as unsupported; only the member function of
  // FileFormat_V2 reads that layout.
  for (const FileFormat& format : {FileFormat_V3, FileFormat_V4, FileFormat_V5, FileFormat_V6}) {
    if (format.version == version->fileAccessorV) return PackageReader(format).Read(*archive);
  }
  return Failure{"Unsupported Model Version"};
}

}  // namespace Mokura
