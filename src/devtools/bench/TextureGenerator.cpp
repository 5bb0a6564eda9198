/*
 * Writes each material of a list into a folder of its family: a JSON description and, where there
 * is a main texture, a PNG of the part that scale and offset select. Export builds one path and
 * hangs both endings on it, so the picture bears the material's name, which the description gives
 * as its image. The description is written first and stays when the picture fails. A failure is
 * logged and the next material follows.
 */
#include "devtools/bench/TextureGenerator.h"

#include <algorithm>

#include "assets/package/MokRecords.h"
#include "devtools/bench/Names.h"
#include "engine/base/Logger.h"
#include "engine/render/Graphics.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Mokura::DevTools {

namespace {

MaterialModel Describe(const Material& material) {
  MaterialModel model;
  model.name = material.name;
  model.shader = material.Shader();
  for (const char* id : {"_Glossiness", "_Metallic"}) {
    if (material.HasProperty(id)) model.SetFloatProperty(id, material.GetFloat(id));
  }
  if (material.HasProperty("_Color")) {
    Color color = material.GetColor();
    model.SetColorProperty("_Color", {color.r, color.g, color.b, color.a});
  }
  for (const char* id : {"_MainTex", "_BumpMap"}) {  // both name the picture of the colours
    if (material.GetTexture(id)) model.SetTextureProperty(id, {.imageId = material.name});
  }
  if (material.HasProperty("_Mode")) model.blendMode = int(material.GetFloat("_Mode"));
  return model;
}

}  // namespace

// Scale and offset are shares of the texture. A negative scale runs back from the offset, so the
// two ends are sorted and then held within the texture: with 512 pixels, offset 0.75 and scale
// -0.5, from is 384 and size -256, which gives 256 pixels from 128 on.
PixelArea VisiblePart(int width, int height, Vec2 scale, Vec2 offset) {
  auto part = [](int length, float scale, float offset) {
    int from = int(offset * float(length)), size = int(float(length) * scale);
    int first = std::clamp(std::min(from, from + size), 0, length);
    return std::pair(first, std::clamp(std::max(from, from + size), 0, length) - first);
  };
  auto [x, columns] = part(width, scale.x, offset.x);
  auto [y, rows] = part(height, scale.y, offset.y);
  return columns > 0 && rows > 0 ? PixelArea{x, y, columns, rows} : PixelArea{};
}

void TextureGenerator::OnFirstFrame() {
  for (const MaterialPtr& material : mat) {
    if (auto exported = Export(*material); !exported) Logger::Error(material->name + ": " + exported.Error());
  }
  Logger::Info("generate texture finished");
}

Result<void> TextureGenerator::Export(const Material& material) const {
  std::string family = NameSegment(material.name, 1);
  auto path = Storage(folder).Path({family.empty() ? "other" : family, material.name});
  if (!path) return path.AsFailure();
  auto written = Files::Write(*path + ".mat", ToJson(Describe(material)));
  return written && material.MainTexture() ? WriteTexture(material, *path + ".png") : written;
}

Result<void> TextureGenerator::WriteTexture(const Material& material, const std::string& path) const {
  Texture& texture = *material.MainTexture();
  PixelArea part = VisiblePart(texture.Width(), texture.Height(), material.GetTextureScale("_MainTex"),
                               material.GetTextureOffset("_MainTex"));
  // Width alone tells, as VisiblePart gives either two sides above zero or an empty area.
  if (part.width == 0) return Failure{"it shows nothing of its texture"};
  const Picture& known = texture.Pixels();
  // Without pixels at hand the texture is read through Graphics.
  Picture whole = known.width > 0 ? known : GetApp().Service<Graphics>().Read(texture);
  return Files::Write(path, EncodePng(Cropped(whole, part.x, part.y, part.width, part.height)));
}

}  // namespace Mokura::DevTools
