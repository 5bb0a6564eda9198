#pragma once
#include <atomic>
#include <memory>
#include <string>

#include "engine/images/Picture.h"

namespace Engine {

enum class TextureWrap { Repeat, Clamp };
enum class TextureFilter { Smooth, Nearest };

// A picture that materials and UI elements draw with; shared by all who use it. Made from pixels on any
// thread; the renderer takes it to the graphics card when it is first drawn.
class Texture {
 public:
  explicit Texture(Picture picture, std::string name = "");
  // For pictures that are drawn into or filled by the graphics card (camera targets, video frames).
  Texture(int width, int height, std::string name = "");
  ~Texture();
  Texture(const Texture&) = delete;

  int Width() const { return width_; }
  int Height() const { return height_; }
  std::string name;
  // How it is read; to be set before it is first drawn.
  TextureWrap wrap = TextureWrap::Repeat;
  TextureFilter filter = TextureFilter::Smooth;
  bool hasMipmaps = true;
  bool isColor = true;  // false for normal maps and other data: they are read as they stand

  // Empty for textures that only the graphics card knows.
  const Picture& Pixels() const { return picture_; }
  void SetPixels(Picture picture);
  // Replaces a part; cheap for atlases that grow.
  void SetPixels(int x, int y, const Picture& part);

  // The renderer's own record of this texture.
  struct Gpu {
    virtual ~Gpu() = default;
  };
  std::shared_ptr<Gpu> gpu;
  uint32_t Version() const { return version_; }
  // Grows when a texture is made or its pixels change.
  static uint32_t AllVersions() { return allVersions_; }
  Rect ChangedArea() const { return changed_; }  // since the renderer last took it
  void MarkTaken() { changed_ = {}; }

 private:
  static std::atomic<uint32_t> allVersions_;
  int width_, height_;
  Picture picture_;
  uint32_t version_ = 1;
  Rect changed_;
};

using TexturePtr = std::shared_ptr<Texture>;

}  // namespace Engine
