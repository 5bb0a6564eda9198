/*
 * Writes a package: enciphers the model, or one slice of it, under a new random key and puts it
 * into a zip archive with its records. The flags of FileFormat decide which entries there are and
 * how the key is stored, matching what PackageReader expects. The archive is built in memory and
 * written to the file as the last step, so an earlier failure leaves the disk alone. The path and
 * metadata in the content may have changed by then.
 */
#include "assets/package/FileFormat.h"
#include "assets/package/SerializedRecord.h"
#include "engine/data/Crypto.h"
#include "engine/data/Zip.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

template <class T>
std::string MarkedText(const T& record) {
  return "\xEF\xBB\xBF" + ToJson(record);
}

void AddMaterialEntries(const MaterialListData& materials, ZipWriter& archive) {
  for (const ImageModel& image : materials.imageList) {
    // In formats that name pictures by their entry, the reader takes the id back from this file
    // name, so the id must not contain a "/".
    archive.Add("textures/" + image.imageId + ".png", image.imageData);
  }
  for (const MaterialModel& material : materials.materialList) {
    archive.Add("materials/" + material.name + ".txt", MarkedText(material));
  }
  for (const MaterialData& object : materials.list) {
    // An address contains "/" between its names, so its MD5 serves as a flat file name.
    archive.Add("materialdata/" + Md5Hex(object.address) + ".txt", MarkedText(object));
  }
}

}  // namespace

Result<void> FileFormat::CreateMokFile(MokContent& content) const {
  std::string& path = content.resultURL;
  size_t dot = path.rfind('.');
  // Only a dot in the last part of the path starts an extension: "a/model.fbx" becomes
  // "a/model.mok", but "a.b/model" becomes "a.b/model.mok".
  if (dot != path.npos && path.find('/', dot) == path.npos) path.erase(dot);
  path += ".mok";
  if (needsIcon && content.icon.IsEmpty()) return Failure{"a package of this version needs an icon"};

  ZipWriter archive;
  if (hasFolders) AddMaterialEntries(content.materiallistdata, archive);

  ByteView model = content.data, secret = model;
  if (hasSlice) {
    size_t offset = SliceOffset(), length = SliceLength();
    if (model.size() < offset + length) return Failure{"the model is too short for a package"};
    secret = model.subspan(offset, length);
    // The remainder is the model without the slice, its two ends joined. The reader needs only the
    // offset to undo this.
    Bytes remainder(model.begin(), model.begin() + offset);
    remainder.insert(remainder.end(), model.begin() + offset + length, model.end());
    archive.Add("mokx", std::move(remainder));
  }
  Bytes key = RandomBytes(32), vector = RandomBytes(16);
  Result<Bytes> cipher = EncryptAes(secret, key, vector);
  if (!cipher) return cipher.AsFailure();

  // The hash needs the finished cipher, and must be set before the metadata is turned into text
  // and before the cipher is moved into the archive.
  content.metadata.fileHash = Md5Hex(*cipher);
  content.metadata.fileType = content.fileType.empty() ? "fbx" : content.fileType;
  archive.Add("mok3dcontent", cipher.Take());
  archive.Add("metadata.data", MarkedText(content.metadata));
  archive.Add("info", keepsKeyInRecords ? ToByteArray(FileInfo{vector}) : ToByteArray(vector));
  archive.Add("creator", keepsKeyInRecords ? ToByteArray(FileCreator{key}) : ToByteArray(key));
  if (!hasFolders) archive.Add("materiallistdata", ToByteArray(content.materiallistdata));
  archive.Add("animationdata", MarkedText(content.animationData));
  if (!content.icon.IsEmpty()) archive.Add("icon.png", EncodePng(content.icon));
  archive.Add("mokversion", MarkedText(MokVersion{version}));
  Result<Bytes> package = archive.Write();
  return package ? Files::Write(path, *package) : package.AsFailure();
}

Result<void> CreateMokFile(MokContent& content, int mokVersion) {
  // Takes the first format that is not older than the wanted version, so the list must stay in
  // rising order: 1 gives version 2, 4 gives version 4, and 6 or more falls through to version 6.
  for (const FileFormat& format : {FileFormat_V2, FileFormat_V3, FileFormat_V4, FileFormat_V5}) {
    if (mokVersion <= format.version) return format.CreateMokFile(content);
  }
  return FileFormat_V6.CreateMokFile(content);
}

}  // namespace Mokura
