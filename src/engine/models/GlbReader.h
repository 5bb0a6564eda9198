#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/models/GlbFile.h"
#include "engine/models/ModelFiles.h"

namespace Engine {

// Reads the materials of a GLB file with their textures.
class GlbMaterialReader {
 public:
  GlbMaterialReader(GlbFile& file, TextureUse use) : file_(file), use_(use) {}
  std::vector<MaterialPtr> Read();

 private:
  MaterialPtr ReadMaterial(const Json& source);
  void ReadSurface(const Json& source, Material& material);
  void SetTexture(Material& material, const char* property, const Json& reference, bool isColor);
  TexturePtr TextureAt(const Json& index, bool isColor);
  TexturePtr ReadTexture(const Json& source, bool isColor);

  GlbFile& file_;
  TextureUse use_;
  std::map<std::pair<int, bool>, TexturePtr> textures_;  // by number and whether it holds colours
};

// Reads one mesh of a GLB file: its parts become the sub-meshes of one mesh.
class GlbMeshReader {
 public:
  explicit GlbMeshReader(GlbFile& file) : file_(file) {}
  ModelMesh Read(const Json& source);

 private:
  struct Vertices {
    uint32_t first, count;
  };
  Vertices AddVertices(const Json& primitive);
  void AddShapes(const Json& targets);
  void AddPart(const Json& primitive);
  template <class T, class Convert>
  void AddList(std::vector<T>& list, const Json& accessor, T filler, Convert convert);
  void AddBoneWeights(const Json& attributes);

  GlbFile& file_;
  ModelMesh read_;
  std::map<std::string, Vertices> vertices_;  // by attributes: parts often share theirs
  Vertices newest_{};
  bool lacksNormals_ = false;
};

// Reads the whole file.
class GlbReader {
 public:
  GlbReader(ByteView bytes, TextureUse use) : file_(bytes), use_(use) {}
  ModelData Read();

 private:
  void CheckExtensions() const;
  void ReadTree();
  void AddNode(const Json& index, int parent, int depth);
  void ReadPlacement(const Json& source, ModelNode& node) const;
  void ReadSkins();
  void FitMeshToSkin(ModelNode& node, const std::vector<Matrix4>& bindPoses);
  void ReadClips();
  ClipTrack ReadTrack(const Json& animation, const Json& channel, int node);
  ClipTrack StartTrack(const Json& sampler, int node);
  struct ShapeMovement {
    std::string path;
    size_t count;
    std::vector<ClipTrack> tracks;  // of four weights each
  };
  ShapeMovement ReadShapeMovement(const Json& sampler, int node);
  static void ShowShapes(const std::vector<ShapeMovement>& movements, SceneObject& root, float time);
  std::string UniqueNodeName(std::string name);
  std::string PathOf(int node) const;

  GlbFile file_;
  TextureUse use_;
  ModelData model_;
  std::map<int, int> nodes_;  // the file's number of a node: ours
  std::map<std::string, int> nodeNames_;
};

}  // namespace Engine
