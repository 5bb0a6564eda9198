/*
 * Turns one mesh entry of the file into a single engine mesh, with a sub-mesh and a material
 * number for each part it keeps. For every part, AddPart first gets a block of vertices from
 * AddVertices and then shifts the part's indices to where that block starts. All blocks lie in
 * shared lists: positions are appended first, and their count sets the length the optional lists
 * are brought to. newest_ names the block being filled, and the helpers for lists, weights and
 * shapes rely on it. Points are mirrored on the way in, so triangles are turned to match.
 */
#include <algorithm>

#include "engine/models/GlbReader.h"
#include "engine/models/MirroredFrame.h"

namespace Engine {
namespace {

enum Mode { Lines = 1, Triangles = 4, TriangleStrip, TriangleFan };

// Strips and fans as single triangles, all turned the same way.
std::vector<uint32_t> SingleTriangles(const std::vector<uint32_t>& strip, int mode) {
  std::vector<uint32_t> triangles;
  // The strip 0 1 2 3 gives 0 1 2 and 1 2 3, the fan 0 1 2 3 gives 0 1 2 and 0 2 3. Fewer than
  // three indices give nothing.
  for (uint32_t i = 2; i < strip.size(); ++i) {
    uint32_t first = mode == TriangleFan ? strip[0] : strip[i - 2];
    uint32_t second = strip[i - 1], third = strip[i];
    // Every second triangle of a strip runs the other way round, so 1 2 3 becomes 2 1 3.
    if (mode == TriangleStrip && i % 2 == 1) std::swap(first, second);
    triangles.insert(triangles.end(), {first, second, third});
  }
  return triangles;
}

// Gives each triangle corners of its own, so that its edges stay sharp.
void SeparateFaces(Mesh& mesh) {
  // Holds the old vertex for each new one. Two triangles 0 1 2 and 0 2 3 get the indices 0 to 5,
  // while corners keeps 0 1 2 0 2 3, so four vertices become six.
  std::vector<uint32_t> corners;
  for (SubMesh& part : mesh.subMeshes) {
    for (uint32_t& index : part.indices) {
      corners.push_back(index);
      index = uint32_t(corners.size() - 1);
    }
  }
  auto spread = [&corners](auto& list) {
    // An empty list means that the mesh has no such values, and it has to stay empty.
    if (list.empty()) return;
    auto shared = std::move(list);
    list.clear();
    for (uint32_t corner : corners) list.push_back(shared[corner]);
  };
  spread(mesh.positions);
  spread(mesh.normals);
  spread(mesh.tangents);
  spread(mesh.uvs);
  spread(mesh.secondUvs);
  spread(mesh.colors);
  spread(mesh.boneWeights);
}

}  // namespace

ModelMesh GlbMeshReader::Read(const Json& source) {
  // Only read_ starts afresh here. vertices_ and lacksNormals_ keep what they gathered, so a
  // reader serves one mesh.
  read_ = {std::make_shared<Mesh>(), {}};
  read_.mesh->name = source["name"].AsText("Mesh");
  for (const Json& primitive : source["primitives"].Elements()) AddPart(primitive);

  Mesh& mesh = *read_.mesh;
  for (size_t i = 0; i < mesh.shapes.size(); ++i) {
    mesh.shapes[i].name = source["extras"]["targetNames"][i].AsText();
  }
  // A single part without normals is enough to have them recalculated on the mesh.
  if (lacksNormals_) {
    constexpr size_t dense = 10000;  // triangles; so many look round anyway
    size_t triangles = mesh.TriangleCount();
    // Twelve triangles on 8 vertices share corners, as 36 > 8. On 36 vertices each corner already
    // stands alone and there is nothing to separate.
    bool sharesCorners = triangles * 3 > mesh.positions.size();
    // Shapes refer to vertices by number and SeparateFaces doesn't renumber them, so a mesh with
    // shapes keeps its shared corners.
    if (sharesCorners && mesh.shapes.empty() && triangles < dense) SeparateFaces(mesh);
    mesh.RecalculateNormals();
  }
  mesh.MarkChanged();
  return std::move(read_);
}

void GlbMeshReader::AddPart(const Json& primitive) {
  int mode = primitive["mode"].AsInt(Triangles);
  // Leaving before anything is added keeps subMeshes and materials in step.
  if (mode != Lines && mode < Triangles) return;  // loose points and line strips
  // A part that names the extension but also has plain positions is read from those.
  if (primitive["extensions"].Has("KHR_draco_mesh_compression") && !primitive["attributes"].Has("POSITION")) {
    throw BadModel("the model is compressed with Draco, which can't be read");
  }
  auto [first, count] = AddVertices(primitive);

  SubMesh part;
  if (primitive.Has("indices")) {
    part.indices = file_.Integers(primitive["indices"]);
  } else {
    part.indices.resize(count);
    for (uint32_t i = 0; i < count; ++i) part.indices[i] = i;
  }
  for (uint32_t& index : part.indices) {
    // Indices count from the start of the part's own vertices and are checked before the shift;
    // afterwards a wrong one could land among another part's vertices. With first 100 and count
    // 24, index 5 becomes 105 and index 24 throws.
    if (index >= count) throw BadModel("a triangle with a missing corner");
    index += first;
  }
  if (mode == Lines) {
    part.topology = MeshTopology::Lines;
    // Drops a last index that has no partner: 5 indices become 4.
    part.indices.resize(part.indices.size() / 2 * 2);
  } else {
    if (mode != Triangles) part.indices = SingleTriangles(part.indices, mode);
    // Strips must be unrolled by now, since the swap below works on triples. Cutting to a multiple
    // of three keeps i + 2 inside the list. The swap is needed because mirroring turns triangles
    // inside out.
    part.indices.resize(part.indices.size() / 3 * 3);
    for (size_t i = 0; i < part.indices.size(); i += 3) std::swap(part.indices[i + 1], part.indices[i + 2]);
  }
  read_.mesh->subMeshes.push_back(std::move(part));
  read_.materials.push_back(file_.Index("materials", primitive["material"]));
}

// Adds an element for each of the newest vertices: the accessor's, or the filler when only other parts have
// some.
template <class T, class Convert>
void GlbMeshReader::AddList(std::vector<T>& list, const Json& accessor, T filler, Convert convert) {
  size_t end = read_.mesh->positions.size();
  if (accessor.IsNull()) {
    // A list stays empty until some part brings values. If a part of 10 vertices has no uvs and
    // the next has 5, the 10 are filled in later, before those 5 are added. A third part of 4
    // without uvs then pads the list to 19.
    if (!list.empty()) list.resize(end, filler);
    return;
  }
  int components = file_.ComponentsOf(accessor);
  if (components < 2 || components > 4) throw BadModel("a list of another type");
  std::vector<float> numbers = file_.Floats(accessor, components);
  if (numbers.size() != size_t(newest_.count) * components) throw BadModel("lists of different length");
  list.resize(newest_.first, filler);
  for (size_t i = 0; i < newest_.count; ++i) {
    // A colour of three numbers thus gets an alpha of 1.
    Vec4 value(0, 0, 0, 1);
    for (int k = 0; k < components; ++k) value[k] = numbers[i * components + k];
    list.push_back(convert(value));
  }
}

GlbMeshReader::Vertices GlbMeshReader::AddVertices(const Json& primitive) {
  const Json& attributes = primitive["attributes"];
  Mesh& mesh = *read_.mesh;
  // Parts with the same attributes and targets, compared as text, share one block of vertices.
  auto [known, isNew] = vertices_.try_emplace(attributes.Write() + primitive["targets"].Write());
  if (!isNew) return known->second;

  std::vector<float> numbers = file_.Floats(attributes["POSITION"], 3);
  // Has to come before positions grow, because first is their count so far.
  newest_ = known->second = {uint32_t(mesh.positions.size()), uint32_t(numbers.size() / 3)};
  for (size_t i = 0; i < numbers.size(); i += 3) {
    mesh.positions.push_back(Mirrored::Point({numbers[i], numbers[i + 1], numbers[i + 2]}));
  }
  if (!attributes.Has("NORMAL")) lacksNormals_ = true;
  AddList(mesh.normals, attributes["NORMAL"], Up, [](Vec4 value) { return Mirrored::Point(value); });
  AddList(mesh.tangents, attributes["TANGENT"], Vec4(1, 0, 0, 1), Mirrored::Tangent);
  AddList(mesh.uvs, attributes["TEXCOORD_0"], Vec2(0), [](Vec4 value) { return Mirrored::Uv(value); });
  AddList(mesh.secondUvs, attributes["TEXCOORD_1"], Vec2(0), [](Vec4 value) { return Mirrored::Uv(value); });
  AddList(mesh.colors, attributes["COLOR_0"], Color::White, [](Vec4 value) {
    return Color{value.x, value.y, value.z, value.w};
  });
  AddBoneWeights(attributes);
  AddShapes(primitive["targets"]);
  return newest_;
}

void GlbMeshReader::AddShapes(const Json& targets) {
  std::vector<MeshShape>& shapes = read_.mesh->shapes;
  // The mesh has as many shapes as its richest part; a part with fewer adds nothing to the later
  // ones.
  if (shapes.size() < targets.Count()) shapes.resize(targets.Count());
  for (size_t k = 0; k < targets.Count(); ++k) {
    auto read = [&](const char* list) {
      // A shape without one of the lists gets zeros for it.
      std::vector<float> numbers(size_t(newest_.count) * 3);
      if (targets[k].Has(list)) numbers = file_.Floats(targets[k][list], 3);
      if (numbers.size() != size_t(newest_.count) * 3) throw BadModel("lists of different length");
      return numbers;
    };
    std::vector<float> positions = read("POSITION"), normals = read("NORMAL");
    for (uint32_t i = 0; i < newest_.count; ++i) {
      Vec3 move(positions[i * 3], positions[i * 3 + 1], positions[i * 3 + 2]);
      Vec3 turn(normals[i * 3], normals[i * 3 + 1], normals[i * 3 + 2]);
      if (move == Vec3(0) && turn == Vec3(0)) continue;  // most of a face stays where it is
      shapes[k].vertices.push_back(newest_.first + i);
      shapes[k].positions.push_back(Mirrored::Point(move));
      shapes[k].normals.push_back(Mirrored::Point(turn));
    }
  }
}

void GlbMeshReader::AddBoneWeights(const Json& attributes) {
  std::vector<BoneWeights>& all = read_.mesh->boneWeights;
  size_t end = read_.mesh->positions.size();
  if (!attributes.Has("JOINTS_0") || !attributes.Has("WEIGHTS_0")) {
    // Vertices without bones get default weights once any part has some, so that the list matches
    // positions.
    if (!all.empty()) all.resize(end);
    return;
  }
  std::vector<uint32_t> bones = file_.Integers(attributes["JOINTS_0"], 4);
  std::vector<float> weights = file_.Floats(attributes["WEIGHTS_0"], 4);
  if (weights.size() != bones.size() || bones.size() != size_t(newest_.count) * 4) {
    throw BadModel("lists of different length");
  }
  all.resize(newest_.first);
  for (size_t i = 0; i < bones.size(); i += 4) {
    // Weights are scaled to a sum of 1: 2 1 1 0 becomes 0.5 0.25 0.25 0. The lower bound avoids a
    // division by zero when all four are 0.
    float sum = std::max(1e-6f, weights[i] + weights[i + 1] + weights[i + 2] + weights[i + 3]);
    BoneWeights& vertex = all.emplace_back();
    for (int k = 0; k < 4; ++k) {
      // Without the limit 65536 would wrap round to bone 0 and pass the later check against the
      // number of bones.
      vertex.bones[k] = static_cast<uint16_t>(std::min(bones[i + k], 65535u));
      vertex.weights[k] = weights[i + k] / sum;
    }
  }
}

}  // namespace Engine
