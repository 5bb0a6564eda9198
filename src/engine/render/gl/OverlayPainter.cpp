/*
 * Draws lists of triangles and keeps their buffers between frames. Draw has Take upload the list,
 * which happens only when its version or vertex count differs from the record's, then goes through
 * the batches in order. Take also marks the record as used, and ForgetUnused drops those that have
 * gone without the mark since its last call.
 */
#include "engine/render/gl/OverlayPainter.h"

#include <cstddef>

namespace Engine {

OverlayPainter::Record& OverlayPainter::Take(const OverlayList& list) {
  Record& record = records_[&list];
  record.isUsed = true;
  if (!record.layout) {
    record.vertices = GlObject(GlKind::Buffer, releases_);
    record.indices = GlObject(GlKind::Buffer, releases_);
    record.layout = GlObject(GlKind::VertexArray, releases_);
  }
  glBindVertexArray(record.layout);
  // The layout is bound by now, which Draw counts on either way. A new record has a vertexCount of
  // 0 and Draw turns empty lists away, so the first call gets past this line.
  if (record.version == list.version && record.vertexCount == list.vertices.size()) return record;

  glBindBuffer(GL_ARRAY_BUFFER, record.vertices);
  glBufferData(GL_ARRAY_BUFFER, list.vertices.size() * sizeof(OverlayVertex), list.vertices.data(),
               GL_DYNAMIC_DRAW);
  // The vertex array bound above remembers this binding, so Draw needn't bind the indices.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, record.indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.indices.size() * 4, list.indices.data(), GL_DYNAMIC_DRAW);
  auto input = [](GLuint place, GLint count, GLenum type, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, type == GL_UNSIGNED_BYTE, sizeof(OverlayVertex),
                          reinterpret_cast<void*>(offset));
  };
  input(0, 3, GL_FLOAT, offsetof(OverlayVertex, position));
  input(1, 2, GL_FLOAT, offsetof(OverlayVertex, uv));
  input(2, 4, GL_UNSIGNED_BYTE, offsetof(OverlayVertex, color));
  input(3, 4, GL_FLOAT, offsetof(OverlayVertex, boxPoint));
  input(4, 2, GL_FLOAT, offsetof(OverlayVertex, radius));
  record.version = list.version;
  record.vertexCount = list.vertices.size();
  return record;
}

void OverlayPainter::Draw(const OverlayList& list, const Matrix4& toClip) {
  if (list.batches.empty() || list.vertices.empty()) return;
  Take(list);
  const GlProgram& program = programs_.Get("overlay");
  glUseProgram(program.name);
  glUniformMatrix4fv(program.Uniform("toClip"), 1, GL_FALSE, &toClip[0][0]);
  GLint clip = program.Uniform("clip"), isGlyphs = program.Uniform("isGlyphs");
  for (const OverlayBatch& batch : list.batches) {
    textures_.Bind(0, batch.texture.get());
    glUniform1f(isGlyphs, batch.isGlyphs);
    // Without a clip the box runs from -1e9 to 1e9, so the shader can treat both cases alike.
    Rect area = batch.hasClip ? batch.clip : Rect{-1e9f, -1e9f, 2e9f, 2e9f};
    glUniform4f(clip, area.x, area.y, area.x + area.width, area.y + area.height);
    // The offset is in bytes: a firstIndex of 6 gives 24.
    glDrawElements(GL_TRIANGLES, batch.indexCount, GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(size_t(batch.firstIndex) * 4));
  }
}

void OverlayPainter::ForgetUnused() {
  std::erase_if(records_, [](const auto& entry) { return !entry.second.isUsed; });
  for (auto& [list, record] : records_) record.isUsed = false;
}

}  // namespace Engine
