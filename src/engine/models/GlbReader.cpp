/*
 * Builds a whole model from a GLB file and throws BadModel where the file doesn't fit together.
 * The order in Read matters: nodes borrow names from meshes, skins and clips look up nodes, and
 * skins settle which meshes keep their bone weights. AddNode numbers the nodes as it walks the
 * scene, and nodes_ translates the file's numbers into these for the later steps. Skins are fitted
 * to meshes only after all of them are read, and clips refer to nodes by the path of their names.
 */
#include "engine/models/GlbReader.h"

#include <algorithm>
#include <array>

#include "engine/models/MirroredFrame.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace Engine {
namespace {

// AddNode calls itself for each level, so this limits how much of the stack a file can use.
constexpr int DeepestTree = 256;

Vec4 ReadVector(const Json& list, Vec4 fallback) {
  // Elements that are missing keep the fallback's value, so a list of three leaves the fourth as
  // it was.
  for (int i = 0; i < 4; ++i) fallback[i] = list[size_t(i)].AsFloat(fallback[i]);
  return fallback;
}

Quaternion AsRotation(Vec4 value) {
  // The constructor takes w first, while the file has it last. A rotation of almost no length
  // can't be normalized and counts as none.
  Quaternion rotation(value.w, value.x, value.y, value.z);
  return glm::dot(rotation, rotation) > 1e-12f ? glm::normalize(rotation) : Identity;
}

std::vector<Matrix4> AsMatrices(const std::vector<float>& numbers) {
  std::vector<Matrix4> matrices(numbers.size() / 16);
  // Numbers come column by column: number 13 goes to column 3, row 1 of the first matrix, number
  // 29 to the same place in the second. The count has to be a multiple of 16.
  for (size_t i = 0; i < numbers.size(); ++i) matrices[i / 16][i % 16 / 4][i % 4] = numbers[i];
  return matrices;
}

bool IsRising(const std::vector<float>& times) {
  // Equal neighbours pass: 0 1 1 2 is accepted, 0 2 1 is not. An empty list fails, which lets
  // callers use back() and divide by the count.
  return !times.empty() && std::adjacent_find(times.begin(), times.end(), std::greater()) == times.end();
}

}  // namespace

ModelData GlbReader::Read() {
  CheckExtensions();
  model_.materials = GlbMaterialReader(file_, use_).Read();
  // Each mesh of the file gives one entry in the same order, so the file's mesh numbers are also
  // ours.
  for (const Json& mesh : file_.Root()["meshes"].Elements()) {
    model_.meshes.push_back(GlbMeshReader(file_).Read(mesh));
  }
  ReadTree();
  ReadSkins();
  ReadClips();
  model_.unitScaleFactor = file_.Root()["extras"]["unitScaleFactor"].AsFloat();
  // Moves the model out, so a reader can be used once.
  return std::move(model_);
}

void GlbReader::CheckExtensions() const {
  static constexpr std::array<std::string_view, 7> known{"KHR_materials_pbrSpecularGlossiness",
                                                         "KHR_materials_emissive_strength",
                                                         "KHR_materials_unlit",
                                                         "KHR_materials_clearcoat",
                                                         "KHR_materials_transmission",
                                                         "KHR_texture_transform",
                                                         "KHR_mesh_quantization"};
  // Only extensions the file declares as required stop the reading.
  for (const Json& needed : file_.Root()["extensionsRequired"].Elements()) {
    if (std::find(known.begin(), known.end(), needed.AsText()) != known.end()) continue;
    if (needed.AsText() == "KHR_draco_mesh_compression") {
      throw BadModel("the model is compressed with Draco, which can't be read");
    }
    throw BadModel("the model needs \"" + needed.AsText() + "\", which can't be read");
  }
}

void GlbReader::ReadTree() {
  const Json& root = file_.Root();
  if (!root.Has("scenes")) throw BadModel("the GLB file describes no scene");
  // A file that names no scene shows its first one. Nodes outside the chosen scene are never
  // numbered, so clips skip them and skins refuse them.
  const Json& scene = root["scenes"][size_t(std::max(0, file_.Index("scenes", root["scene"])))];
  model_.name = scene["name"].AsText("Scene");
  for (const Json& node : scene["nodes"].Elements()) AddNode(node, -1, 0);
}

void GlbReader::AddNode(const Json& index, int parent, int depth) {
  const Json& source = file_.Element("nodes", index);
  if (depth > DeepestTree) throw BadModel("the model's tree is too deep");
  int number = static_cast<int>(model_.nodes.size());
  // The insertion is also the check: a node reached a second time, from another parent or through
  // a loop, is already in the map.
  if (!nodes_.try_emplace(index.AsInt(), number).second) throw BadModel("a node with two parents");

  ModelNode node{.name = "", .parent = parent, .mesh = file_.Index("meshes", source["mesh"])};
  node.name = source["name"].AsText();
  if (node.name.empty()) node.name = node.mesh >= 0 ? model_.meshes[node.mesh].mesh->name : "Node";
  node.name = UniqueNodeName(std::move(node.name));
  // A skin is looked up only along with a mesh, because FitMeshToSkin uses node.mesh without a
  // check.
  if (node.mesh >= 0) {
    node.skin = file_.Index("skins", source["skin"]);
    const Json& mesh = file_.Element("meshes", source["mesh"]);
    // Weights of the node itself replace those of its mesh.
    for (const Json& weight : (source.Has("weights") ? source : mesh)["weights"].Elements()) {
      node.shapeWeights.push_back(weight.AsFloat());
    }
  }
  ReadPlacement(source, node);
  // The node is stored before its children are added, so number is its true place and parents come
  // before their children.
  model_.nodes.push_back(std::move(node));
  for (const Json& child : source["children"].Elements()) AddNode(child, number, depth + 1);
}

void GlbReader::ReadPlacement(const Json& source, ModelNode& node) const {
  if (source.Has("matrix")) {
    Matrix4 matrix(1);
    for (size_t i = 0; i < 16; ++i) matrix[i / 4][i % 4] = source["matrix"][i].AsFloat(matrix[i / 4][i % 4]);
    matrix = Mirrored::Matrix(matrix);
    // The length of a column is the scale along that axis.
    for (int i = 0; i < 3; ++i) node.scale[i] = glm::length(Vec3(matrix[i]));
    // A rotation can't mirror, so a mirroring matrix gets a negative x scale. Columns of -2, 3 and
    // 4 along their own axes have lengths 2 3 4 and a determinant of -24; the scale becomes -2 3 4
    // and the division below leaves no turn at all.
    if (glm::determinant(matrix) < 0) node.scale.x = -node.scale.x;
    glm::mat3 turn(1);
    for (int i = 0; i < 3; ++i) {
      // A flattened axis keeps its column of the identity instead of being divided by zero.
      if (node.scale[i] != 0) turn[i] = Vec3(matrix[i]) / node.scale[i];
    }
    node.rotation = glm::normalize(glm::quat_cast(turn));
    node.position = Vec3(matrix[3]);
    return;
  }
  node.position = Mirrored::Point(Vec3(ReadVector(source["translation"], Vec4(0))));
  node.rotation = Mirrored::Rotation(AsRotation(ReadVector(source["rotation"], Vec4(0, 0, 0, 1))));
  // Scale is the same on both sides of a mirror and needs no conversion.
  node.scale = Vec3(ReadVector(source["scale"], Vec4(1)));
}

// Clips find objects by path: every name is used once, and none holds the sign that separates names.
std::string GlbReader::UniqueNodeName(std::string name) {
  std::replace(name.begin(), name.end(), '/', '_');
  // The reference stays valid while the loop adds names, since a std::map doesn't move its
  // elements.
  int& used = nodeNames_[name];
  if (used++ == 0) return name;
  // Three nodes called Wheel become Wheel, Wheel_1 and Wheel_2. If the file already used Wheel_1,
  // the insertion fails and the next number is tried.
  for (;; ++used) {
    std::string next = name + "_" + std::to_string(used - 1);
    if (nodeNames_.try_emplace(next, 1).second) return next;
  }
}

std::string GlbReader::PathOf(int node) const {
  const ModelNode& last = model_.nodes[node];
  return last.parent < 0 ? last.name : PathOf(last.parent) + "/" + last.name;
}

void GlbReader::ReadSkins() {
  // One list for each skin, in the order of model_.skins, so node.skin finds its own.
  std::vector<std::vector<Matrix4>> bindPoses;
  for (const Json& source : file_.Root()["skins"].Elements()) {
    ModelSkin& skin = model_.skins.emplace_back();
    for (const Json& joint : source["joints"].Elements()) {
      auto node = nodes_.find(joint.AsInt(-1));
      if (node == nodes_.end()) throw BadModel("a bone that is not in the scene");
      skin.bones.push_back(node->second);
    }
    // Without matrices in the file every bone keeps the identity.
    auto& matrices = bindPoses.emplace_back(skin.bones.size(), Matrix4(1));
    if (!source.Has("inverseBindMatrices")) continue;
    auto read = AsMatrices(file_.Floats(source["inverseBindMatrices"], 16));
    // Surplus matrices are ignored, but each bone needs one.
    if (read.size() < matrices.size()) throw BadModel("a bone without its bind pose");
    for (size_t i = 0; i < matrices.size(); ++i) matrices[i] = Mirrored::Matrix(read[i]);
  }
  for (ModelNode& node : model_.nodes) {
    if (node.skin >= 0) FitMeshToSkin(node, bindPoses[node.skin]);
  }
  for (ModelMesh& mesh : model_.meshes) {
    // No skinned node has claimed this mesh, so its weights have no bones to refer to.
    if (mesh.mesh->bindPoses.empty()) mesh.mesh->boneWeights.clear();
  }
}

void GlbReader::FitMeshToSkin(ModelNode& node, const std::vector<Matrix4>& bindPoses) {
  ModelMesh& shown = model_.meshes[node.mesh];
  // Without weights or bones there is nothing to bend, and the node shows its mesh as a rigid one.
  if (shown.mesh->boneWeights.empty() || bindPoses.empty()) {
    node.skin = -1;
    return;
  }
  // Nodes with equal bind poses share the mesh, whose bones were already checked against them.
  if (shown.mesh->bindPoses == bindPoses) return;
  if (!shown.mesh->bindPoses.empty()) {  // the same mesh on two skeletons
    // The copy is charged to the budget before it is made.
    file_.Budget().Take(shown.mesh->positions.size() * 80);
    ModelMesh copy{std::make_shared<Mesh>(*shown.mesh), shown.materials};
    node.mesh = static_cast<int>(model_.meshes.size());
    model_.meshes.push_back(std::move(copy));
  }
  // Looked up anew, because push_back may have moved the meshes and left shown dangling.
  Mesh& mesh = *model_.meshes[node.mesh].mesh;
  mesh.bindPoses = bindPoses;
  for (BoneWeights& vertex : mesh.boneWeights) {
    for (uint16_t& bone : vertex.bones) {
      // All four bones are checked, even those whose weight is 0.
      if (bone >= bindPoses.size()) throw BadModel("a vertex with a missing bone");
    }
  }
}

void GlbReader::ReadClips() {
  std::map<std::string, int> names;
  for (const Json& source : file_.Root()["animations"].Elements()) {
    auto clip = std::make_shared<AnimationClip>();
    clip->name = source["name"].AsText("Animation");
    // A second clip called Walk becomes Walk_1.
    if (int uses = names[clip->name]++) clip->name += "_" + std::to_string(uses);
    std::vector<ShapeMovement> shapes;
    for (const Json& channel : source["channels"].Elements()) {
      auto node = nodes_.find(channel["target"]["node"].AsInt(-1));
      if (node == nodes_.end()) continue;
      // Shape weights can be more than the four numbers a track holds at a time, so they are kept
      // apart from the clip's tracks and shown through apply.
      if (channel["target"]["path"].AsText() == "weights") {
        const Json& sampler = source["samplers"][size_t(channel["sampler"].AsInt(-1))];
        shapes.push_back(ReadShapeMovement(sampler, node->second));
        // Reading the movement has refused empty times and a count of zero, so both the first
        // track and its last time exist.
        clip->length = std::max(clip->length, shapes.back().tracks[0].times.back());
        continue;
      }
      ClipTrack track = ReadTrack(source, channel, node->second);
      clip->length = std::max(clip->length, track.times.back());
      clip->tracks.push_back(std::move(track));
    }
    if (!shapes.empty()) {
      // The function owns a copy of the movements, since the clip outlives this reader.
      clip->apply = [shapes](SceneObject& root, float time) { ShowShapes(shapes, root, time); };
    }
    model_.clips.push_back(std::move(clip));
  }
}

ClipTrack GlbReader::StartTrack(const Json& sampler, int node) {
  ClipTrack track{.path = PathOf(node)};
  std::string kind = sampler["interpolation"].AsText();
  if (kind == "STEP") track.interpolation = ClipTrack::Interpolation::Step;
  if (kind == "CUBICSPLINE") track.interpolation = ClipTrack::Interpolation::Cubic;
  track.times = file_.Floats(sampler["input"], 1);
  if (!IsRising(track.times)) throw BadModel("an animation with wrong times");
  return track;
}

GlbReader::ShapeMovement GlbReader::ReadShapeMovement(const Json& sampler, int node) {
  ClipTrack start = StartTrack(sampler, node);
  std::vector<float> numbers = file_.Floats(sampler["output"], 1);
  // A cubic curve has three values for each time: the tangent in, the value and the tangent out.
  // With 5 times and 30 numbers there are 15 moments, hence 2 shapes.
  size_t moments = start.times.size() * (start.interpolation == ClipTrack::Interpolation::Cubic ? 3 : 1);
  size_t count = numbers.size() / moments;
  if (count == 0 || numbers.size() % moments != 0) throw BadModel("an animation with wrong times");
  file_.Budget().Take((count + 3) / 4 * moments * sizeof(Vec4) * 2);
  ShapeMovement movement{start.path, count, {}};
  // Shapes are packed in fours: with 6 of them, the first track holds 0 to 3 and the second holds
  // 4 and 5 with two zeros. Each track repeats the path and the times.
  for (size_t first = 0; first < count; first += 4) {
    ClipTrack& track = movement.tracks.emplace_back(start);
    track.values.resize(moments, Vec4(0));
    for (size_t i = 0; i < moments; ++i) {
      for (size_t k = first; k < std::min(first + 4, count); ++k) {
        track.values[i][int(k - first)] = numbers[i * count + k];
      }
    }
  }
  return movement;
}

void GlbReader::ShowShapes(const std::vector<ShapeMovement>& movements, SceneObject& root, float time) {
  for (const ShapeMovement& movement : movements) {
    SceneObject* object = root.FindChild(movement.path);
    auto* renderer = object ? object->GetComponent<SkinnedMeshRenderer>() : nullptr;
    // An object that is missing or has no such renderer is passed over, and the other movements
    // still play.
    if (!renderer) continue;
    renderer->shapeWeights.resize(movement.count);
    for (size_t i = 0; i < movement.count; ++i) {
      // Undoes the packing: shape 5 is element 1 of track 1.
      renderer->shapeWeights[i] = movement.tracks[i / 4].At(time)[int(i % 4)];
    }
  }
}

ClipTrack GlbReader::ReadTrack(const Json& animation, const Json& channel, int node) {
  int number = channel["sampler"].AsInt(-1);
  const Json& sampler = animation["samplers"][size_t(number)];
  std::string property = channel["target"]["path"].AsText();

  ClipTrack track = StartTrack(sampler, node);
  if (property == "rotation") track.property = ClipTrack::Property::Rotation;
  if (property == "scale") track.property = ClipTrack::Property::Scale;
  int components = track.property == ClipTrack::Property::Rotation ? 4 : 3;
  std::vector<float> numbers = file_.Floats(sampler["output"], components);
  size_t valuesPerTime = track.interpolation == ClipTrack::Interpolation::Cubic ? 3 : 1;
  // Ten times need 40 numbers for a rotation and 120 if it is cubic. This also keeps the loop
  // below from reading past the end.
  if (numbers.size() != track.times.size() * valuesPerTime * components) {
    throw BadModel("an animation with wrong times");
  }
  for (size_t i = 0; i < numbers.size(); i += components) {
    Vec4 value(numbers[i], numbers[i + 1], numbers[i + 2], components == 4 ? numbers[i + 3] : 0);
    // The same mirroring along x as for the nodes: a position of 1 2 3 becomes -1 2 3, while a
    // rotation changes the signs of y and z. The tangents of cubic curves go the same way.
    switch (track.property) {
      case ClipTrack::Property::Position:
        value.x = -value.x;
        break;
      case ClipTrack::Property::Rotation:
        value = {value.x, -value.y, -value.z, value.w};
        break;
      case ClipTrack::Property::Scale:
        break;
    }
    track.values.push_back(value);
  }
  return track;
}

}  // namespace Engine
