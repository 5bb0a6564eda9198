/*
 * Reads models of different types by one path: GLB bytes go straight to the GLB reader, other
 * types are first converted to GLB by a separate program, whose output then goes to the same
 * reader.
 */
#include "engine/models/ModelFiles.h"

#include <fstream>
#include <iterator>

#include "engine/base/LowerCase.h"
#include "engine/isolation/IsolatedRun.h"
#include "engine/models/GlbReader.h"

namespace Engine {
namespace {

std::string PlainFileType(std::string fileType) {
  // Takes ".FBX" and "fbx" to the same "fbx". A type of dots alone becomes empty, since erase then
  // gets npos.
  fileType.erase(0, fileType.find_first_not_of('.'));
  return LowerCase(fileType);
}

Result<ModelData> ReadGlb(ByteView file, TextureUse textures) {
  try {
    return GlbReader(file, textures).Read();
  } catch (const BadModel& failure) {
    return Failure{failure.what(), failure.cause};
  } catch (const std::bad_alloc&) {
    return Failure{"the model needs too much memory"};
  }
}

}  // namespace

Result<ModelData> ReadModel(ByteView file, const std::string& fileType, TextureUse textures) {
  std::string type = PlainFileType(fileType);
  // Content wins over the file type, so GLB bytes named "obj" are still read as GLB.
  if (GlbFile::IsGlb(file)) return ReadGlb(file, textures);
  if (type == "glb") return Failure{"not a GLB file"};
  const char* extras = textures == TextureUse::None ? "" : "textures";
  Result<Bytes> converted = RunIsolated({MOKURA_MODELS_PROGRAM, type, extras}, file);
  if (!converted) return Failure{"the model can't be read: " + converted.Error()};
  return ReadGlb(*converted, textures);
}

Result<ModelData> ReadModelFile(const std::string& path, TextureUse textures) {
  std::ifstream stream(path, std::ios::binary);
  if (!stream) return Failure{"there is no file " + path};
  Bytes file{std::istreambuf_iterator<char>(stream), {}};
  size_t dot = path.rfind('.');
  return ReadModel(file, dot == path.npos ? "" : path.substr(dot), textures);
}

}  // namespace Engine
