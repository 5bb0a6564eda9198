/*
 * Declares the state and steps for turning a ModelData into GLB bytes: JSON elements gather in
 * lists by name, raw data in one byte buffer beside them.
 */
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/data/Json.h"
#include "engine/models/ModelFiles.h"

namespace Engine {

// Puts a model together as a GLB file.
class GlbWriter {
 public:
  GlbWriter(const ModelData& model, const EncodedPictures& encoded) : model_(model), encoded_(encoded) {}
  Bytes Write();

 private:
  void WriteMaterial(const Material& material);
  Json TextureReference(const Material& material, const char* property);
  int TextureNumber(const TexturePtr& texture);
  void WriteMesh(const ModelMesh& source);
  void WriteNode(const ModelNode& node, const std::vector<int>& children);
  void WriteSkin(size_t index);
  void WriteClip(const AnimationClip& clip);

  // The file's top-level lists.
  Json& Add(const char* list, Json element);
  int CountOf(const char* list);
  int AddView(const void* data, size_t size);
  template <class T>
  int AddAccessor(const std::vector<T>& list, const char* type, int componentType);

  // Borrowed, not copied: the model and the pictures must outlive the writer, so a temporary may
  // be passed only when Write() is called in the same statement.
  const ModelData& model_;
  const EncodedPictures& encoded_;
  std::map<std::string, std::vector<Json>> lists_;
  Bytes binary_;
  std::map<const Texture*, int> textures_;
};

}  // namespace Engine
