// mokura_models: reads the many model formats that the Assimp library knows, and gives the model as a GLB
// file. The library is not safe with malicious files, so the app starts this program for each of them.
#include <assimp/GltfMaterial.h>
#include <assimp/config.h>
#include <assimp/importerdesc.h>
#include <assimp/postprocess.h>
#include <assimp/scene.h>

#include <algorithm>
#include <assimp/IOSystem.hpp>
#include <assimp/Importer.hpp>
#include <span>

#include "engine/isolation/IsolatedRun.h"
#include "engine/models/GlbFile.h"
#include "engine/models/MaterialRecord.h"
#include "engine/models/MirroredFrame.h"
#include "engine/models/ModelFiles.h"

namespace Engine {
namespace {

// The file itself comes from memory; every other file that it names is missing.
class NoFiles : public Assimp::IOSystem {
 public:
  // The library asks here for every file that a model names beside itself, such as a material
  // list.
  bool Exists(const char*) const override { return false; }
  char getOsSeparator() const override { return '/'; }
  Assimp::IOStream* Open(const char*, const char*) override { return nullptr; }
  void Close(Assimp::IOStream*) override {}
};

// The library tries all that it knows, whatever the file is called, and some of its rarer readers hang on a
// few bytes.
void KeepModelFormats(Assimp::Importer& importer) {
  // Gathered first and removed afterwards: UnregisterLoader shortens the list that GetImporter
  // numbers, so removing inside the loop would skip readers.
  std::vector<Assimp::BaseImporter*> others;
  for (size_t i = 0; i < importer.GetImporterCount(); ++i) {
    // The extensions come as words with spaces between them. A space at both ends lets " gltf "
    // match the whole word in "gltf glb" and not a part of a longer one.
    std::string types = std::string(" ") + importer.GetImporterInfo(i)->mFileExtensions + " ";
    auto isOneOf = [&](const char* type) { return types.find(type) != types.npos; };
    auto known = {" fbx ", " gltf ", " obj ", " dae ", " 3ds ", " stl "};
    if (std::none_of(known.begin(), known.end(), isOneOf)) others.push_back(importer.GetImporter(i));
  }
  for (auto* reader : others) importer.UnregisterLoader(reader);
}

Vec3 AsVec3(const aiVector3D& vector) { return {vector.x, vector.y, vector.z}; }

Matrix4 AsMatrix(const aiMatrix4x4& matrix) {
  Matrix4 columns;
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) columns[column][row] = matrix[row][column];
  }
  return columns;
}

// Nodes, bones and animation channels all take their names through here, so "Arm/L" is "Arm_L" in
// each. FindBones compares such names and relies on that.
std::string NodeName(const aiString& name) {
  std::string plain = name.C_Str();
  std::replace(plain.begin(), plain.end(), '/', '_');
  return plain;
}

// Serves for one Convert call, since its lists are never cleared. It only refers to the scene,
// which has to live until Convert returns.
class SceneConverter {
 public:
  SceneConverter(const aiScene& scene, bool withTextures) : scene_(scene), withTextures_(withTextures) {}

  // The order matters. Each source material adds exactly one, so the library's material indices
  // hold for model_.materials as they are. FindBones comes after the whole tree, because a bone
  // may be a node that AddNode meets later than the mesh it moves.
  Bytes Convert() {
    model_.name = "Scene";
    for (unsigned i = 0; i < scene_.mNumMaterials; ++i) AddMaterial(*scene_.mMaterials[i]);
    AddNode(*scene_.mRootNode, -1, 0);
    for (unsigned i = 0; i < scene_.mNumAnimations; ++i) AddClip(*scene_.mAnimations[i]);
    FindBones();
    return WriteGlb(model_, encoded_);
  }

 private:
  void AddMaterial(aiMaterial& source);
  TexturePtr TextureOf(aiMaterial& source, std::initializer_list<aiTextureType> types, bool isColor);
  void AddNode(const aiNode& source, int parent, int depth);
  Matrix4 FileToEngineUnits();
  int AddMesh(const aiNode& node);
  void AddPart(const aiMesh& part, Mesh& mesh);
  void AddBoneWeights(const aiMesh& part, size_t first, Mesh& mesh);
  void FindBones();
  void AddClip(const aiAnimation& source);

  const aiScene& scene_;
  bool withTextures_;
  ModelData model_;
  // By the texture's address. The Texture objects are made with a size of 1 by 1, so the real
  // pictures are only here, as the bytes of image files.
  EncodedPictures encoded_;
  // For each mesh with bones their names, at the same places as in its bindPoses; the bone numbers
  // in its boneWeights are these places.
  std::map<const Mesh*, std::vector<std::string>> boneNames_;
};

// Tries the types in the order given and takes the first whose picture is embedded in the model;
// one that names an outside file is passed over. Null if none is left or textures were not asked
// for.
TexturePtr SceneConverter::TextureOf(aiMaterial& source, std::initializer_list<aiTextureType> types,
                                     bool isColor) {
  if (!withTextures_) return nullptr;
  for (aiTextureType type : types) {
    aiString path;
    if (source.GetTexture(type, 0, &path) != AI_SUCCESS) continue;
    const aiTexture* embedded = scene_.GetEmbeddedTexture(path.C_Str());
    if (!embedded) continue;
    std::string name = path.C_Str();
    name.erase(0, name.find_last_of("/\\") + 1);
    auto texture = std::make_shared<Texture>(1, 1, name);
    texture->isColor = isColor;
    const auto* bytes = reinterpret_cast<const uint8_t*>(embedded->pcData);
    // A height of 0 marks a picture still in its file format, such as PNG or JPEG; mWidth is then
    // its length in bytes. Otherwise pcData holds mWidth times mHeight texels.
    if (embedded->mHeight == 0) {
      encoded_[texture.get()] = Bytes(bytes, bytes + embedded->mWidth);
    } else {
      Picture picture(embedded->mWidth, embedded->mHeight);
      for (size_t i = 0; i < picture.pixels.size() / 4; ++i) {
        const aiTexel& texel = embedded->pcData[i];
        std::copy_n(std::array{texel.r, texel.g, texel.b, texel.a}.begin(), 4, &picture.pixels[i * 4]);
      }
      encoded_[texture.get()] = EncodePng(picture);
    }
    return texture;
  }
  return nullptr;
}

void SceneConverter::AddMaterial(aiMaterial& source) {
  auto material = std::make_shared<Material>("Standard", source.GetName().C_Str());
  // Get leaves its variable alone if the file has no such property, so these values are the
  // defaults.
  aiColor3D color(1, 1, 1), emission(0, 0, 0);
  float opacity = 1, roughness = 0.5f, metallic = 0;
  source.Get(AI_MATKEY_COLOR_DIFFUSE, color);
  source.Get(AI_MATKEY_COLOR_EMISSIVE, emission);
  source.Get(AI_MATKEY_OPACITY, opacity);
  source.Get(AI_MATKEY_ROUGHNESS_FACTOR, roughness);
  source.Get(AI_MATKEY_METALLIC_FACTOR, metallic);
  TexturePtr texture = TextureOf(source, {aiTextureType_BASE_COLOR, aiTextureType_DIFFUSE}, true);
  if (texture) color = aiColor3D(1, 1, 1);  // files keep an unused colour beside the texture

  if (opacity < 1) SetRenderMode(*material, RenderMode::Fade);
  material->SetColor({color.r, color.g, color.b, opacity});
  material->SetColor("_EmissionColor", {emission.r, emission.g, emission.b, 1});
  // Smoothness is the reverse of roughness: 0.2 becomes 0.8. The clamp catches files whose values
  // leave 0 to 1.
  material->SetFloat("_Glossiness", Clamp01(1 - roughness));
  material->SetFloat("_Metallic", Clamp01(metallic));
  if (texture) material->SetMainTexture(texture);
  if (auto normals = TextureOf(source, {aiTextureType_NORMALS, aiTextureType_NORMAL_CAMERA}, false)) {
    material->SetTexture("_BumpMap", normals);
  }
  if (auto glow = TextureOf(source, {aiTextureType_EMISSIVE, aiTextureType_EMISSION_COLOR}, true)) {
    material->SetTexture("_EmissionMap", glow);
    material->SetColor("_EmissionColor", Color::White);
  }
  model_.materials.push_back(std::move(material));
}

// FBX documents say which way is up and how long a unit is.
Matrix4 SceneConverter::FileToEngineUnits() {
  aiMetadata* facts = scene_.mMetaData;
  float centimetres = 0;
  if (!facts || !facts->Get("UnitScaleFactor", centimetres) || centimetres <= 0) return Matrix4(1);
  model_.unitScaleFactor = centimetres;

  Matrix4 matrix(0);
  matrix[3][3] = 1;
  const char* names[] = {"CoordAxis", "UpAxis", "FrontAxis"};
  // Each row is an engine axis, fed by the file axis that the fact names. With UpAxis 2, a
  // positive sign and a unit of 1 centimetre, matrix[2][1] becomes 0.01, so z = 100 ends up as y =
  // 1.
  for (int row = 0; row < 3; ++row) {
    int32_t axis = row, sign = 1;
    facts->Get(names[row], axis);
    facts->Get(std::string(names[row]) + "Sign", sign);
    if (axis < 0 || axis > 2) return Matrix4(1);
    matrix[axis][row] = (sign < 0 ? -0.01f : 0.01f) * centimetres;
  }
  return matrix;
}

void SceneConverter::AddNode(const aiNode& source, int parent, int depth) {
  if (depth > 250) throw BadModel("the model's tree is too deep");
  aiMatrix4x4 placement = source.mTransformation;
  // Only the root takes the change of units and axes; the nodes below inherit it through their
  // parents.
  if (parent < 0) {
    Matrix4 units = glm::transpose(FileToEngineUnits());  // this library has rows where we have columns
    aiMatrix4x4 toMetres;
    std::copy_n(&units[0][0], 16, &toMetres.a1);
    placement = toMetres * placement;
  }
  aiVector3D scale, position;
  aiQuaternion turn;
  placement.Decompose(scale, turn, position);

  // A node's number is its place in model_.nodes, and parents come before their children. Nodes
  // are reached by number, since adding children can move the vector's contents.
  int number = static_cast<int>(model_.nodes.size());
  model_.nodes.push_back({.name = parent < 0 ? "RootNode" : NodeName(source.mName),
                          .parent = parent,
                          .position = Mirrored::Point(AsVec3(position)),
                          .rotation = Mirrored::Rotation({turn.w, turn.x, turn.y, turn.z}),
                          .scale = AsVec3(scale)});
  if (source.mNumMeshes > 0) model_.nodes[number].mesh = AddMesh(source);
  for (unsigned i = 0; i < source.mNumChildren; ++i) AddNode(*source.mChildren[i], number, depth + 1);
}

// The library cuts a mesh into one for each material; here they become one again.
int SceneConverter::AddMesh(const aiNode& node) {
  ModelMesh made{std::make_shared<Mesh>(), {}};
  made.mesh->name = scene_.mMeshes[node.mMeshes[0]]->mName.C_Str();
  if (made.mesh->name.empty()) made.mesh->name = NodeName(node.mName);
  for (unsigned i = 0; i < node.mNumMeshes; ++i) {
    const aiMesh& part = *scene_.mMeshes[node.mMeshes[i]];
    if (!(part.mPrimitiveTypes & aiPrimitiveType_TRIANGLE)) continue;
    AddPart(part, *made.mesh);
    // AddPart adds one submesh for each call, so the submeshes and these materials keep the same
    // length and order.
    made.materials.push_back(static_cast<int>(part.mMaterialIndex));
  }
  // The -1 leaves the node without a mesh, and FindBones passes over it.
  if (made.mesh->subMeshes.empty()) return -1;
  model_.meshes.push_back(std::move(made));
  return static_cast<int>(model_.meshes.size()) - 1;
}

void SceneConverter::AddPart(const aiMesh& part, Mesh& mesh) {
  // Vertices of earlier parts come before this one's, so its indices move up by this much: after a
  // part of 100 vertices, index 5 becomes 105.
  size_t first = mesh.positions.size();
  for (unsigned i = 0; i < part.mNumVertices; ++i) {
    mesh.positions.push_back(Mirrored::Point(AsVec3(part.mVertices[i])));
    mesh.normals.push_back(part.mNormals ? Mirrored::Point(AsVec3(part.mNormals[i])) : Up);
    // This library counts from the bottom left, as we do.
    mesh.uvs.push_back(part.HasTextureCoords(0) ? Vec2(AsVec3(part.mTextureCoords[0][i])) : Vec2(0));
  }
  if (part.HasVertexColors(0)) {
    // The colour list is either empty or as long as the positions. If 100 vertices came without
    // colours, they are filled with white before this part's colours follow.
    mesh.colors.resize(first, Color::White);
    for (unsigned i = 0; i < part.mNumVertices; ++i) {
      const aiColor4D& color = part.mColors[0][i];
      mesh.colors.push_back({color.r, color.g, color.b, color.a});
    }
  } else if (!mesh.colors.empty()) {
    mesh.colors.resize(mesh.positions.size(), Color::White);
  }
  SubMesh& triangles = mesh.subMeshes.emplace_back();
  for (unsigned i = 0; i < part.mNumFaces; ++i) {
    const aiFace& face = part.mFaces[i];
    if (face.mNumIndices != 3) continue;
    // Mirroring turns the winding of a triangle round; swapping two corners turns it back.
    for (int corner : {0, 2, 1}) triangles.indices.push_back(uint32_t(first) + face.mIndices[corner]);
  }
  AddBoneWeights(part, first, mesh);
}

void SceneConverter::AddBoneWeights(const aiMesh& part, size_t first, Mesh& mesh) {
  // A mesh without bones keeps an empty list. Once one part has them, the list must reach every
  // vertex, also those of parts before and after that have none.
  if (part.mNumBones == 0 && mesh.boneWeights.empty()) return;
  mesh.boneWeights.resize(mesh.positions.size());
  std::vector<std::string>& names = boneNames_[&mesh];
  for (unsigned i = 0; i < part.mNumBones; ++i) {
    const aiBone& bone = *part.mBones[i];
    // Parts of one mesh can share bones: a name from an earlier part keeps its number and its
    // first bind pose, and only a new name adds to both lists.
    size_t number = std::find(names.begin(), names.end(), NodeName(bone.mName)) - names.begin();
    if (number == names.size()) {
      names.push_back(NodeName(bone.mName));
      mesh.bindPoses.push_back(Mirrored::Matrix(AsMatrix(bone.mOffsetMatrix)));
    }
    for (unsigned k = 0; k < bone.mNumWeights; ++k) {
      BoneWeights& vertex = mesh.boneWeights[first + bone.mWeights[k].mVertexId];
      // A weight of 0 marks a free slot. When all are taken, further bones of this vertex are left
      // out.
      auto free = std::find(vertex.weights.begin(), vertex.weights.end(), 0.0f);
      if (free == vertex.weights.end()) continue;
      *free = bone.mWeights[k].mWeight;
      vertex.bones[free - vertex.weights.begin()] = static_cast<uint16_t>(number);
    }
  }
}

void SceneConverter::FindBones() {
  std::map<std::string, int> nodes;
  // With equal names the first node wins, the one met earliest on the way down the tree.
  for (size_t i = 0; i < model_.nodes.size(); ++i) nodes.try_emplace(model_.nodes[i].name, int(i));
  for (ModelNode& node : model_.nodes) {
    if (node.mesh < 0) continue;
    auto names = boneNames_.find(model_.meshes[node.mesh].mesh.get());
    if (names == boneNames_.end()) continue;
    ModelSkin skin;
    for (const std::string& name : names->second) {
      auto bone = nodes.find(name);
      if (bone == nodes.end()) throw BadModel("a bone that is not in the scene");
      skin.bones.push_back(bone->second);
    }
    node.skin = static_cast<int>(model_.skins.size());
    model_.skins.push_back(std::move(skin));
  }
}

void SceneConverter::AddClip(const aiAnimation& source) {
  auto clip = std::make_shared<AnimationClip>();
  clip->name = source.mName.length > 0 ? source.mName.C_Str() : "Animation";
  // Key times are in ticks. A file that gives no rate is read at 25 ticks a second, so tick 50 is
  // at 2 seconds.
  float ticksPerSecond = source.mTicksPerSecond > 0 ? float(source.mTicksPerSecond) : 25;
  auto addTrack = [&](const aiNodeAnim& channel, ClipTrack::Property property, const auto* keys,
                      unsigned count, auto convert) {
    if (count == 0) return;
    ClipTrack track{.path = NodeName(channel.mNodeName), .property = property};
    for (unsigned i = 0; i < count; ++i) {
      float time = float(keys[i].mTime) / ticksPerSecond;
      // Times rise strictly within a track. Of two keys that fall on the same moment, also through
      // rounding to float, the first stays.
      if (!track.times.empty() && time <= track.times.back()) continue;
      track.times.push_back(time);
      track.values.push_back(convert(keys[i].mValue));
    }
    clip->tracks.push_back(std::move(track));
  };
  using Property = ClipTrack::Property;
  for (unsigned i = 0; i < source.mNumChannels; ++i) {
    const aiNodeAnim& channel = *source.mChannels[i];
    addTrack(channel, Property::Position, channel.mPositionKeys, channel.mNumPositionKeys,
             [](const aiVector3D& value) { return Vec4(Mirrored::Point(AsVec3(value)), 0); });
    // A mirror that flips x keeps x and w of a quaternion and negates y and z.
    addTrack(channel, Property::Rotation, channel.mRotationKeys, channel.mNumRotationKeys,
             [](const aiQuaternion& value) { return Vec4(value.x, -value.y, -value.z, value.w); });
    addTrack(channel, Property::Scale, channel.mScalingKeys, channel.mNumScalingKeys,
             [](const aiVector3D& value) { return Vec4(AsVec3(value), 0); });
  }
  model_.clips.push_back(std::move(clip));
}

// Many STL files leave them to the reader.
void DropZeroNormals(const aiScene& scene) {
  // Has to run before the post-processing, where GenSmoothNormals passes over a mesh that already
  // has normals. A single normal of almost no length is enough to drop all of its mesh, so that
  // they are computed anew together.
  for (aiMesh* mesh : std::span(scene.mMeshes, scene.mNumMeshes)) {
    if (!mesh->HasNormals()) continue;
    std::span normals(mesh->mNormals, mesh->mNumVertices);
    auto isZero = [](const aiVector3D& normal) { return normal.SquareLength() < 1e-12f; };
    if (std::ranges::none_of(normals, isZero)) continue;
    delete[] mesh->mNormals;
    mesh->mNormals = nullptr;
  }
}

Bytes ConvertToGlb(ByteView file, const std::string& fileType, bool withTextures) {
  Assimp::Importer importer;
  KeepModelFormats(importer);
  // The importer owns the handler from here on and deletes it.
  importer.SetIOHandler(new NoFiles);
  // Otherwise the library splits an FBX node with pivots into a chain of helper nodes.
  importer.SetPropertyBool(AI_CONFIG_IMPORT_FBX_PRESERVE_PIVOTS, false);
  importer.SetPropertyFloat(AI_CONFIG_PP_GSN_MAX_SMOOTHING_ANGLE, 60);  // sharper edges stay edges
  importer.SetPropertyInteger(AI_CONFIG_PP_SBP_REMOVE, aiPrimitiveType_POINT | aiPrimitiveType_LINE);
  // The 0 asks for no post-processing yet, so that DropZeroNormals can come in between. fileType
  // is only a hint for choosing the reader.
  const aiScene* scene = importer.ReadFileFromMemory(file.data(), file.size(), 0, fileType.c_str());
  if (scene) {
    DropZeroNormals(*scene);
    scene = importer.ApplyPostProcessing(aiProcess_Triangulate | aiProcess_SortByPType |
                                         aiProcess_GenSmoothNormals | aiProcess_JoinIdenticalVertices |
                                         aiProcess_LimitBoneWeights);
  }
  if (!scene || !scene->mRootNode) throw BadModel(importer.GetErrorString());
  return SceneConverter(*scene, withTextures).Convert();
}

}  // namespace
}  // namespace Engine

int main(int, char** arguments) {
  using namespace Engine;
  // Both arguments must be given. Any second word other than "textures" gives a model without
  // pictures.
  const std::string fileType = arguments[1], extras = arguments[2];
  AnswerIsolated([&](ByteView file) { return ConvertToGlb(file, fileType, extras == "textures"); });
}
