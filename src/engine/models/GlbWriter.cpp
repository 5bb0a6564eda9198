/*
 * Writes a model as one GLB file, mirroring it back to the format's axes. The Write methods add
 * JSON elements to lists_ by the name of their list and raw data to binary_, and refer to each
 * other by place in those lists. Materials, meshes, skins and nodes are written in the model's
 * order, so its own numbers hold in the file. Textures get theirs when first used. Write puts the
 * lists into one root at the end, when the size of the binary data is known, and packs both as
 * chunks.
 */
#include "engine/models/GlbWriter.h"

#include <algorithm>

#include "engine/models/MaterialRecord.h"
#include "engine/models/MirroredFrame.h"

namespace Engine {
namespace {

constexpr int UInt16 = 5123, UInt32 = 5125, Float32 = 5126;

template <class Vector>
Json ListOf(const Vector& vector, int length) {
  Json list = Json::Array();
  for (int i = 0; i < length; ++i) list.Add(vector[i]);
  return list;
}

template <class T, class Convert>
auto Converted(const std::vector<T>& from, Convert convert) {
  // The type is worked out without evaluating from[0], so an empty list is fine.
  std::vector<decltype(convert(from[0]))> to;
  to.reserve(from.size());
  for (const T& value : from) to.push_back(convert(value));
  return to;
}

void AppendWord(Bytes& bytes, size_t word) {
  // Lowest byte first: 300 becomes 44 1 0 0. Only the lower 32 bits are written.
  for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<uint8_t>(word >> shift));
}

void AppendChunk(Bytes& bytes, const char* kind, ByteView content, uint8_t filler) {
  // Chunks have to end on a multiple of four, so 5 bytes take 8, and the length written includes
  // the padding. The filler must suit the content: spaces keep the JSON readable as text.
  size_t padded = (content.size() + 3) / 4 * 4;
  AppendWord(bytes, padded);
  // Takes exactly four characters, which is why the caller spells out the zero after BIN.
  bytes.insert(bytes.end(), kind, kind + 4);
  bytes.insert(bytes.end(), content.begin(), content.end());
  bytes.resize(bytes.size() + padded - content.size(), filler);
}

const char* TextOf(ClipTrack::Property property) {
  switch (property) {
    case ClipTrack::Property::Position:
      return "translation";
    case ClipTrack::Property::Rotation:
      return "rotation";
    case ClipTrack::Property::Scale:
      return "scale";
  }
  return "";
}

const char* TextOf(ClipTrack::Interpolation interpolation) {
  switch (interpolation) {
    case ClipTrack::Interpolation::Linear:
      return "LINEAR";
    case ClipTrack::Interpolation::Step:
      return "STEP";
    case ClipTrack::Interpolation::Cubic:
      return "CUBICSPLINE";
  }
  return "";
}

}  // namespace

Bytes WriteGlb(const ModelData& model, const EncodedPictures& encoded) {
  return GlbWriter(model, encoded).Write();
}

Bytes GlbWriter::Write() {
  for (const MaterialPtr& material : model_.materials) WriteMaterial(*material);
  for (const ModelMesh& mesh : model_.meshes) WriteMesh(mesh);
  for (size_t i = 0; i < model_.skins.size(); ++i) WriteSkin(i);

  // The model stores a parent for each node while the format wants lists of children, so the tree
  // is turned round first.
  std::vector<std::vector<int>> children(model_.nodes.size());
  Json scene, roots = Json::Array();
  for (size_t i = 0; i < model_.nodes.size(); ++i) {
    int parent = model_.nodes[i].parent;
    if (parent < 0) {
      roots.Add(i);
    } else {
      children[parent].push_back(static_cast<int>(i));
    }
  }
  for (size_t i = 0; i < model_.nodes.size(); ++i) WriteNode(model_.nodes[i], children[i]);
  for (const ClipPtr& clip : model_.clips) WriteClip(*clip);

  Json root;
  root.Set("asset", Json::Object()).Set("version", "2.0");
  scene.Set("name", model_.name);
  // The format doesn't allow empty lists, so a model without nodes has none here.
  if (roots.Count() > 0) scene.Set("nodes", std::move(roots));
  root.Set("scene", 0);
  Add("scenes", std::move(scene));
  // Has to wait until everything is written, because byteLength covers all the data.
  if (!binary_.empty()) Add("buffers", Json::Object()).Set("byteLength", binary_.size());
  // Moves the elements out, so nothing can be added after this and a writer serves once.
  for (auto& [name, elements] : lists_) root.Set(name, Json::Array(std::move(elements)));
  if (model_.unitScaleFactor > 0) {
    root.Set("extras", Json::Object()).Set("unitScaleFactor", model_.unitScaleFactor);
  }

  Bytes chunks;
  std::string text = root.Write();
  AppendChunk(chunks, "JSON", AsBytes(text), ' ');
  if (!binary_.empty()) AppendChunk(chunks, "BIN\0", binary_, 0);
  Bytes file = ToBytes("glTF");
  AppendWord(file, 2);
  // The length counts the whole file: 12 bytes for the mark, the version and this word, then the
  // chunks.
  AppendWord(file, chunks.size() + 12);
  file.insert(file.end(), chunks.begin(), chunks.end());
  return file;
}

int GlbWriter::CountOf(const char* list) { return static_cast<int>(lists_[list].size()); }

// The element is returned in place to be filled in. Callers finish with it before they add another
// to the same list.
Json& GlbWriter::Add(const char* list, Json element) { return lists_[list].emplace_back(std::move(element)); }

int GlbWriter::AddView(const void* data, size_t size) {
  Json& view = Add("bufferViews", Json::Object());
  view.Set("buffer", 0);
  // Read before the data is appended, when the size is still the place where it will start.
  view.Set("byteOffset", binary_.size());
  view.Set("byteLength", size);
  const auto* bytes = static_cast<const uint8_t*>(data);
  binary_.insert(binary_.end(), bytes, bytes + size);
  // The next view starts on a multiple of four. After 6 bytes at offset 0 it starts at 8, while
  // byteLength stays 6.
  binary_.resize((binary_.size() + 3) / 4 * 4);
  return CountOf("bufferViews") - 1;
}

template <class T>
int GlbWriter::AddAccessor(const std::vector<T>& list, const char* type, int componentType) {
  // Elements are copied as they lie in memory, so T must match type and componentType without
  // gaps. Ten vectors of three floats give 120 bytes.
  int view = AddView(list.data(), list.size() * sizeof(T));
  Json& accessor = Add("accessors", Json::Object());
  accessor.Set("bufferView", view);
  accessor.Set("componentType", componentType);
  accessor.Set("count", list.size());
  accessor.Set("type", type);
  return CountOf("accessors") - 1;
}

int GlbWriter::TextureNumber(const TexturePtr& texture) {
  // The count before the texture is added is the number it will have. Textures are told apart by
  // address, so one used by several materials is stored once.
  auto [place, isNew] = textures_.try_emplace(texture.get(), CountOf("textures"));
  if (!isNew) return place->second;
  auto known = encoded_.find(texture.get());
  // A picture that is already encoded goes in unchanged; others become PNG.
  Bytes file = known != encoded_.end() ? known->second : EncodePng(texture->Pixels());
  Json& image = Add("images", Json::Object());
  image.Set("name", texture->name);
  // A JPEG starts with the byte 0xFF, a PNG doesn't.
  image.Set("mimeType", file.size() > 1 && file[0] == 0xFF ? "image/jpeg" : "image/png");
  image.Set("bufferView", AddView(file.data(), file.size()));

  Json& sampler = Add("samplers", Json::Object());
  if (texture->filter == TextureFilter::Nearest) sampler.Set("magFilter", 9728);
  // Any other wrap is left out, and the format then repeats the picture.
  if (texture->wrap == TextureWrap::Clamp) {
    sampler.Set("wrapS", 33071);
    sampler.Set("wrapT", 33071);
  }
  Json& entry = Add("textures", Json::Object());
  entry.Set("source", CountOf("images") - 1);
  entry.Set("sampler", CountOf("samplers") - 1);
  return place->second;
}

Json GlbWriter::TextureReference(const Material& material, const char* property) {
  Json reference;
  // Without a texture the reference stays null, and setTexture leaves the entry out.
  if (TexturePtr texture = material.GetTexture(property)) reference.Set("index", TextureNumber(texture));
  return reference;
}

void GlbWriter::WriteMaterial(const Material& material) {
  // For other readers the surface as far as the format has words for it, for us the whole material.
  Json surface, written;
  auto setTexture = [&](Json& target, const char* name, const char* property) {
    Json reference = TextureReference(material, property);
    if (!reference.IsNull()) target.Set(name, std::move(reference));
  };
  // The format wants the factor in linear light; alpha is no light and stays as it is.
  surface.Set("baseColorFactor", ListOf(Vec4(ToLinear(material.GetColor()), material.GetColor().a), 4));
  surface.Set("metallicFactor", material.GetFloat("_Metallic"));
  // Roughness is the opposite of glossiness: 0.8 becomes 0.2.
  surface.Set("roughnessFactor", 1 - material.GetFloat("_Glossiness"));
  setTexture(surface, "baseColorTexture", "_MainTex");
  setTexture(surface, "metallicRoughnessTexture", "metallicRoughnessTexture");
  written.Set("name", material.name);
  written.Set("pbrMetallicRoughness", std::move(surface));
  setTexture(written, "normalTexture", "_BumpMap");
  setTexture(written, "occlusionTexture", "_OcclusionMap");
  setTexture(written, "emissiveTexture", "_EmissionMap");
  // The format allows factors from 0 to 1, so an emission of 2 0.5 0 is written as 1 0.5 0.
  Vec3 emission = glm::clamp(ToLinear(material.GetColor("_EmissionColor")), 0.0f, 1.0f);
  if (emission != Vec3(0)) written.Set("emissiveFactor", ListOf(emission, 3));
  int queue = material.RenderQueue();
  // A queue of 2450 gives MASK and 3000 gives BLEND. Up to 2000 the entry is missing, which means
  // opaque.
  if (queue > 2000) written.Set("alphaMode", queue < 3000 ? "MASK" : "BLEND");

  // The record finds textures through TextureNumber too, so a picture used by both descriptions is
  // stored once.
  Json record = ToMaterialRecord(material, [this](const TexturePtr& texture) {
    Json name;
    name.Set("index", TextureNumber(texture));
    if (!texture->isColor) name.Set("isData", true);
    return name;
  });
  written.Set("extras", Json::Object()).Set("material", std::move(record));
  Add("materials", std::move(written));
}

void GlbWriter::WriteMesh(const ModelMesh& source) {
  const Mesh& mesh = *source.mesh;
  Json attributes;
  auto positions = Converted(mesh.positions, Mirrored::Point);
  attributes.Set("POSITION", AddAccessor(positions, "VEC3", Float32));
  const Bounds& bounds = mesh.GetBounds();
  // Mirroring swaps the ends along x: -1 to 3 becomes 1 to -3, so the smaller and larger values
  // are sorted out again below.
  Vec3 low = Mirrored::Point(bounds.min), high = Mirrored::Point(bounds.max);
  // back() is the accessor of the positions only until another is added, so the bounds must be set
  // before the other lists.
  lists_["accessors"].back().Set("min", ListOf(glm::min(low, high), 3));
  lists_["accessors"].back().Set("max", ListOf(glm::max(low, high), 3));
  auto add = [&](const char* name, const auto& list, const char* type, int componentType) {
    // A list the mesh doesn't have is left out rather than written empty.
    if (!list.empty()) attributes.Set(name, AddAccessor(list, type, componentType));
  };
  add("NORMAL", Converted(mesh.normals, Mirrored::Point), "VEC3", Float32);
  add("TANGENT", Converted(mesh.tangents, Mirrored::Tangent), "VEC4", Float32);
  add("TEXCOORD_0", Converted(mesh.uvs, Mirrored::Uv), "VEC2", Float32);
  add("TEXCOORD_1", Converted(mesh.secondUvs, Mirrored::Uv), "VEC2", Float32);
  add("COLOR_0", mesh.colors, "VEC4", Float32);
  add("JOINTS_0", Converted(mesh.boneWeights, [](const BoneWeights& vertex) { return vertex.bones; }), "VEC4",
      UInt16);
  add("WEIGHTS_0", Converted(mesh.boneWeights, [](const BoneWeights& vertex) { return vertex.weights; }),
      "VEC4", Float32);

  Json primitives = Json::Array();
  for (size_t i = 0; i < mesh.subMeshes.size(); ++i) {
    // A copy, because the swap that turns triangles back must not touch the model's own mesh.
    std::vector<uint32_t> indices = mesh.subMeshes[i].indices;
    bool isLines = mesh.subMeshes[i].topology == MeshTopology::Lines;
    for (size_t k = 0; !isLines && k + 2 < indices.size(); k += 3) std::swap(indices[k + 1], indices[k + 2]);
    Json& primitive = primitives.Add(Json::Object());
    // All parts name the same attributes, by which GlbMeshReader recognizes them and reads the
    // vertices once.
    primitive.Set("attributes", attributes);
    primitive.Set("indices", AddAccessor(indices, "SCALAR", UInt32));
    // Without a mode the format takes triangles.
    if (isLines) primitive.Set("mode", 1);
    // A part beyond the end of materials is written without one.
    int material = i < source.materials.size() ? source.materials[i] : -1;
    if (material >= 0) primitive.Set("material", material);
  }
  Json& written = Add("meshes", Json::Object());
  written.Set("name", mesh.name);
  written.Set("primitives", std::move(primitives));
}

void GlbWriter::WriteNode(const ModelNode& node, const std::vector<int>& children) {
  Json& written = Add("nodes", Json::Object());
  Quaternion turn = Mirrored::Rotation(node.rotation);
  written.Set("name", node.name);
  written.Set("translation", ListOf(Mirrored::Point(node.position), 3));
  // The format has w last.
  written.Set("rotation", ListOf(Vec4(turn.x, turn.y, turn.z, turn.w), 4));
  written.Set("scale", ListOf(node.scale, 3));
  if (node.mesh >= 0) written.Set("mesh", node.mesh);
  if (node.skin >= 0) written.Set("skin", node.skin);
  if (!children.empty()) written.Set("children", ListOf(children, static_cast<int>(children.size())));
}

void GlbWriter::WriteSkin(size_t index) {
  const std::vector<int>& bones = model_.skins[index].bones;
  Json written;
  written.Set("joints", ListOf(bones, static_cast<int>(bones.size())));
  // Bind poses belong to meshes here, so they come from the first node that shows a mesh with this
  // skin. If there is none, only the joints are written, and GlbReader then uses identities.
  for (const ModelNode& node : model_.nodes) {
    if (node.skin != static_cast<int>(index) || node.mesh < 0) continue;
    auto bindPoses = Converted(model_.meshes[node.mesh].mesh->bindPoses, Mirrored::Matrix);
    written.Set("inverseBindMatrices", AddAccessor(bindPoses, "MAT4", Float32));
    break;
  }
  Add("skins", std::move(written));
}

void GlbWriter::WriteClip(const AnimationClip& clip) {
  Json channels = Json::Array(), samplers = Json::Array();
  for (const ClipTrack& track : clip.tracks) {
    // Of Body/Arm/Hand only Hand is compared, and the first node of that name is taken, so names
    // must be unique in the model. A path without a slash is used whole, as npos + 1 is 0.
    std::string name = track.path.substr(track.path.rfind('/') + 1);
    auto node = std::find_if(model_.nodes.begin(), model_.nodes.end(),
                             [&](const ModelNode& node) { return node.name == name; });
    // A track whose object isn't in the model is left out.
    if (node == model_.nodes.end()) continue;
    bool isRotation = track.property == ClipTrack::Property::Rotation;
    // Positions change the sign of x, rotations those of y and z. This is what ReadTrack does, and
    // doing it twice restores the value.
    float side = track.property == ClipTrack::Property::Position ? -1 : 1;
    std::vector<float> values;
    for (Vec4 value : track.values) {
      if (isRotation) value = {value.x, -value.y, -value.z, value.w};
      values.insert(values.end(), {value.x * side, value.y, value.z});
      if (isRotation) values.push_back(value.w);
    }
    Json& sampler = samplers.Add(Json::Object());
    sampler.Set("input", AddAccessor(track.times, "SCALAR", Float32));
    sampler.Set("output", AddAccessor(values, isRotation ? "VEC4" : "VEC3", Float32));
    // The values went in as single floats, so AddAccessor counted numbers: 10 rotations gave 40
    // and the count must be 10. It has to be corrected while this accessor is still the last.
    lists_["accessors"].back().Set("count", track.values.size());
    sampler.Set("interpolation", TextOf(track.interpolation));
    Json& channel = channels.Add(Json::Object());
    channel.Set("sampler", samplers.Count() - 1);
    Json& target = channel.Set("target", Json::Object());
    // Nodes are written in the model's order, so the distance from the first is the number in the
    // file.
    target.Set("node", node - model_.nodes.begin());
    target.Set("path", TextOf(track.property));
  }
  Json& written = Add("animations", Json::Object());
  written.Set("name", clip.name);
  written.Set("channels", std::move(channels));
  written.Set("samplers", std::move(samplers));
}

}  // namespace Engine
