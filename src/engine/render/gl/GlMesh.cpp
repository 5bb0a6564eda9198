/*
 * Keeps meshes in buffers on the graphics card and draws them in batches of instances. Take hangs
 * a record on the mesh and uploads vertices and indices separately, each when its own version has
 * changed, so a mesh that merely moves keeps its indices. Draw calls Take first, then picks the
 * part for the batch's level and sub-mesh and points the instance inputs at the batch's share of
 * the stream.
 */
#include "engine/render/gl/GlMesh.h"

#include <cstring>

#include "engine/render/MeshLevels.h"

namespace Engine {
namespace {

template <class T>
void Pack(const std::vector<uint32_t>& indices, size_t vertexCount, std::vector<uint8_t>& packed) {
  // Appends to what is there. One upload uses a single index type throughout, so each offset is a
  // multiple of its size.
  size_t offset = packed.size();
  packed.resize(offset + indices.size() * sizeof(T));
  T* to = reinterpret_cast<T*>(packed.data() + offset);
  // An index that leads nowhere must not reach the driver.
  for (uint32_t index : indices) *to++ = index < vertexCount ? T(index) : 0;
}

}  // namespace

GlMesh& GlMeshes::Take(const Mesh& mesh) {
  auto* record = static_cast<GlMesh*>(mesh.gpu.get());
  // A copy of the mesh shares the record until one of them changes.
  bool isOthers = record && record->version != mesh.Version() && mesh.gpu.use_count() > 1;
  // A new record is also made when a changed mesh shares its old one: uploading into that would
  // change what the other mesh draws.
  if (!record || record->releases != releases_ || isOthers) {
    auto made = std::make_shared<GlMesh>();
    made->releases = releases_;
    made->vertices = GlObject(GlKind::Buffer, releases_);
    made->indices = GlObject(GlKind::Buffer, releases_);
    made->layout = GlObject(GlKind::VertexArray, releases_);
    mesh.gpu = made;
    record = made.get();
  }
  if (record->version != mesh.Version()) {
    // The vertex array has to be bound first, as it is what remembers the inputs set during the
    // upload.
    glBindVertexArray(record->layout);
    UploadVertices(mesh, *record);
    record->version = mesh.Version();
  }
  // The number of levels is compared too, so that levels which turn up without a new structure
  // still get their indices.
  if (record->structureVersion != mesh.StructureVersion() ||
      record->levelCount != MeshLevels::Of(mesh).size()) {
    // The binding of the index buffer belongs to the vertex array. With another one bound, that
    // mesh would get these indices.
    glBindVertexArray(record->layout);
    UploadIndices(mesh, *record);
    record->structureVersion = mesh.StructureVersion();
  }
  return *record;
}

void GlMeshes::UploadVertices(const Mesh& mesh, GlMesh& record) {
  size_t count = mesh.positions.size();
  std::vector<uint8_t> data;
  glBindBuffer(GL_ARRAY_BUFFER, record.vertices);
  // Lists lie one after another, not interleaved: with three vertices, positions take bytes 0 to
  // 35 and normals start at 36. The pointers can be set before the data is there, since they note
  // just the buffer and an offset.
  auto add = [&](VertexInput input, const auto& list) {
    using Element = typename std::decay_t<decltype(list)>::value_type;
    // A list that is empty or of the wrong length counts as absent; reading it per vertex would
    // run past its end.
    if (list.size() != count) {
      glDisableVertexAttribArray(input);
      return;
    }
    size_t offset = data.size(), size = count * sizeof(Element);
    data.resize(offset + size);
    std::memcpy(data.data() + offset, list.data(), size);
    glEnableVertexAttribArray(input);
    glVertexAttribPointer(input, sizeof(Element) / sizeof(float), GL_FLOAT, GL_FALSE, 0,
                          reinterpret_cast<void*>(offset));
  };
  add(PositionInput, mesh.positions);
  add(NormalInput, mesh.normals);
  add(UvInput, mesh.uvs);
  add(SecondUvInput, mesh.secondUvs);
  add(ColorInput, mesh.colors);
  // A version other than 0 means that the vertices were uploaded before, so they are likely to
  // change again.
  glBufferData(GL_ARRAY_BUFFER, data.size(), data.data(), record.version ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW);
}

void GlMeshes::UploadIndices(const Mesh& mesh, GlMesh& record) {
  // With 65535 vertices the highest index is 65534, which still fits in 16 bits.
  bool isSmall = mesh.positions.size() <= 65535;
  record.indexType = isSmall ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT;
  record.parts.clear();
  std::vector<uint8_t> packed;
  auto add = [&](const std::vector<uint32_t>& indices, MeshTopology topology) {
    GLenum mode = topology == MeshTopology::Lines ? GL_LINES : GL_TRIANGLES;
    record.parts.push_back({packed.size(), GLsizei(indices.size()), mode});
    (isSmall ? Pack<uint16_t> : Pack<uint32_t>)(indices, mesh.positions.size(), packed);
  };
  // The full mesh comes first, then each level with its sub-meshes in the same order. Draw counts
  // on this.
  for (const SubMesh& part : mesh.subMeshes) add(part.indices, part.topology);
  const auto& levels = MeshLevels::Of(mesh);
  for (const MeshLevels::Level& level : levels) {
    for (size_t i = 0; i < level.subMeshes.size(); ++i) add(level.subMeshes[i], mesh.subMeshes[i].topology);
  }
  record.levelCount = levels.size();
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, record.indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, packed.size(), packed.data(), GL_STATIC_DRAW);
}

void GlMeshes::Draw(const Batch& batch, const GlStream& instances) {
  const GlMesh& record = Take(*batch.mesh);
  // With three sub-meshes, level 2 and sub-mesh 1 give part 7. Level 0 is the full mesh, and each
  // level has to list as many sub-meshes as the mesh.
  const GlMesh::Part& part = record.parts[batch.level * batch.mesh->subMeshes.size() + batch.subMesh];
  glBindVertexArray(record.layout);
  glBindBuffer(GL_ARRAY_BUFFER, instances.Name());
  // The draw call isn't told the first instance, so the pointers are moved to it for each batch.
  // An instance is read as a row of Vec4s, one input each.
  for (GLuint i = 0; i < sizeof(MeshInstance) / sizeof(Vec4); ++i) {
    size_t offset = batch.firstInstance * sizeof(MeshInstance) + i * sizeof(Vec4);
    glEnableVertexAttribArray(InstanceInput + i);
    glVertexAttribPointer(InstanceInput + i, 4, GL_FLOAT, GL_FALSE, sizeof(MeshInstance),
                          reinterpret_cast<void*>(offset));
    // Steps on once per instance, not per vertex.
    glVertexAttribDivisor(InstanceInput + i, 1);
  }
  glDrawElementsInstanced(part.mode, part.count, record.indexType, reinterpret_cast<void*>(part.offset),
                          batch.count);
}

}  // namespace Engine
