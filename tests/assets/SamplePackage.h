/*
 * Builds in memory the content that package tests write to disk: a GLB model with one box, one
 * material and one clip, together with metadata, an icon and a material list. The same names and
 * ids appear in several places and have to agree, so a change to one needs the others changed too.
 * Nothing is written here; `path` is only stored as the place for the result.
 */
#pragma once
#include "assets/package/FileFormat.h"
#include "engine/data/Crypto.h"
#include "engine/models/ModelFiles.h"

namespace Mokura {

// A package with every kind of entry: a red box named "Box" as its model.
// With `isTextureDamaged` the picture inside the model's file can't be decoded.
inline MokContent SampleContent(const std::string& path, bool isTextureDamaged = false) {
  ModelData model;
  model.name = "Sample";
  auto material = std::make_shared<Material>("Standard", "Paint");
  // The material keeps its default colour and a 4 by 4 picture, while the package below has red
  // and 8 by 8, so tests can tell the two sources apart.
  material->SetMainTexture(std::make_shared<Texture>(Picture(4, 4, Color::Blue), "bark"));
  model.materials = {material};
  model.meshes = {{Shapes::Cube(), {0}}};
  model.nodes = {{.name = "Box", .mesh = 0}};
  auto clip = std::make_shared<AnimationClip>();
  clip->name = "Turn";
  clip->length = 1;
  // The path must be the name of the node, and the last time equals the clip's length.
  clip->tracks = {{.path = "Box", .times = {0, 1}, .values = {Vec4(0), Vec4(0, 1, 0, 0)}}};
  model.clips = {clip};

  MokContent content;
  // The replacement is looked up by the texture's address. It starts like a PNG file and then
  // breaks off.
  EncodedPictures damaged{{material->MainTexture().get(), ToBytes("\x89PNG, but no more")}};
  content.data = WriteGlb(model, isTextureDamaged ? damaged : EncodedPictures());
  content.resultURL = path;
  content.fileType = "glb";
  content.metadata.name = "Sample";
  content.metadata.scale = Vec3(2);
  content.metadata.colliderSize = Vec3(2, 2, 2);
  content.animationData.list = {{"default", "Turn"}};
  content.icon = Picture(4, 4, Color::Red);

  Bytes picture = EncodePng(Picture(8, 8, Color::Green));
  // The id is the hash of the picture's bytes and links the texture property to its entry in
  // `imageList`.
  std::string pictureId = Md5Hex(picture);
  MaterialModel paint{.name = "Paint", .shader = "Standard", .blendMode = 0};
  paint.SetColorProperty("_Color", {1, 0, 0, 1});
  paint.SetFloatProperty("_Metallic", 0.25f);
  paint.SetTextureProperty("_MainTex", {.imageId = pictureId});
  paint.SetTagProperty("RenderType", "Opaque");
  content.materiallistdata.imageList = {{pictureId, picture}};
  content.materiallistdata.materialList = {paint};
  content.materiallistdata.list = {{"Box", "Box", {"Paint"}}};
  return content;
}

}  // namespace Mokura
