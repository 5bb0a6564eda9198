/*
 * Turns PNG, JPEG and GIF bytes into bottom-up RGBA pictures, and such pictures back into PNG or
 * JPEG. DecodePicture picks a decoder by the first bytes. Each decoder has the size checked
 * against the limit before it makes the Picture that receives the pixels. The handles of the
 * libraries sit in owners that release them on every way out. Decoders answer problems with a
 * Failure, while the encoders return empty Bytes, for an empty picture as well as for an error.
 */
#include <gdk-pixbuf/gdk-pixbuf.h>
#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <memory>

#include "engine/images/Picture.h"

namespace Engine {
namespace {

constexpr std::string_view PngStart = "\x89PNG\r\n\x1a\n";
constexpr std::string_view JpegStart = "\xff\xd8\xff", GifStart = "GIF8";

Result<void> CheckSize(int64_t width, int64_t height, int64_t maxPixels) {
  if (width <= 0 || height <= 0) return Failure{"the picture has no size"};
  // Dividing avoids a product that could overflow. With 67108864 pixels allowed and a height of
  // 4096, widths up to 16384 pass.
  if (width > maxPixels / height) {
    return Failure{"the picture is too large: " + std::to_string(width) + " x " + std::to_string(height),
                   Cause::TooLarge};
  }
  return {};
}

// libpng wants the struct zeroed and its version set before the first call. Copying is ruled out
// because both copies would free the same inner state.
struct PngImage : png_image {
  PngImage() : png_image{} { version = PNG_IMAGE_VERSION; }
  PngImage(const PngImage&) = delete;
  ~PngImage() { png_image_free(this); }
  Failure AsFailure() const { return Failure{std::string("damaged PNG: ") + message}; }
};

// Deflate packs at most 1032 bytes into one. A short file that claims a large picture is refused unread.
bool CanHold(ByteView png, int64_t width, int64_t height) {
  constexpr size_t BitDepthOffset = 24;
  if (png.size() <= BitDepthOffset) return false;
  // Counts a single channel, so it is a lower bound for every kind of PNG. 1000 x 1000 pixels of 8
  // bits are at least 1000000 bytes, which need a file of 969 bytes or more.
  return width * height / 8 * png[BitDepthOffset] <= int64_t(png.size()) * 1032;
}

Result<Picture> DecodePng(ByteView file, int64_t maxPixels) {
  PngImage image;
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return image.AsFailure();
  if (auto size = CheckSize(image.width, image.height, maxPixels); !size) return size.AsFailure();
  if (!CanHold(file, image.width, image.height)) return Failure{"damaged PNG: too short for its size"};

  image.format = PNG_FORMAT_RGBA;
  // Takes 16-bit files that don't state their gamma as sRGB; libpng would otherwise treat them as
  // linear.
  image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  Picture picture(int(image.width), int(image.height));
  // A negative stride makes libpng put the top row last in the buffer. A width of 100 gives -400.
  int bottomUp = -picture.width * 4;
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), bottomUp, nullptr)) {
    return image.AsFailure();
  }
  return picture;
}

using JpegCodec = std::unique_ptr<void, decltype(&tjDestroy)>;

// Cameras leave stray bytes between markers; every other complaint means missing or wrong pixels.
bool IsHarmlessComplaint(tjhandle codec) {
  // TurboJPEG returns an error code for warnings too, although it has gone on decoding, so only
  // the text tells them apart. It describes the codec's latest error: ask right after the failed
  // call.
  std::string_view message = tjGetErrorStr2(codec);
  return tjGetErrorCode(codec) == TJERR_WARNING && message.find("extraneous bytes") != message.npos;
}

// Print shops' pictures: four inks, stored inverted.
void ConvertInks(Picture& picture) {
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    uint8_t* pixel = &picture.pixels[i];
    // Inverted means that 255 is no ink, so colour times black gives the light that is left: 200
    // with a black of 128 becomes 100. Black lies where alpha belongs and may be overwritten only
    // after all three channels have used it.
    for (int channel = 0; channel < 3; ++channel) pixel[channel] = uint8_t(pixel[channel] * pixel[3] / 255);
    pixel[3] = 255;
  }
}

// Cameras take more pixels than anybody needs. Reading a part of them saves the memory for the rest.
constexpr int64_t MostJpegPixels = 1 << 28;

// Tries full size, then a half, a quarter and an eighth. With 67108864 pixels allowed, 16000 x
// 12000 is too much, but its half, 8000 x 6000, fits. An eighth may still be too large, so the
// caller has to check the result.
tjscalingfactor ScaleFor(int width, int height, int64_t maxPixels) {
  tjscalingfactor scale{1, 1};
  while (scale.denom < 8 && int64_t(TJSCALED(width, scale)) * TJSCALED(height, scale) > maxPixels) {
    scale.denom *= 2;
  }
  return scale;
}

Result<Picture> DecodeJpeg(ByteView file, int64_t maxPixels) {
  JpegCodec codec(tjInitDecompress(), tjDestroy);
  auto failure = [&] { return Failure{std::string("damaged JPEG: ") + tjGetErrorStr2(codec.get())}; };
  int width = 0, height = 0, subsampling = 0, colors = 0;
  if (tjDecompressHeader3(codec.get(), file.data(), file.size(), &width, &height, &subsampling, &colors) &&
      !IsHarmlessComplaint(codec.get())) {
    return failure();
  }
  // Limits what the file claims at full size; the check after scaling applies the caller's own
  // limit.
  if (auto size = CheckSize(width, height, MostJpegPixels); !size) return size.AsFailure();
  tjscalingfactor scale = ScaleFor(width, height, maxPixels);
  width = TJSCALED(width, scale), height = TJSCALED(height, scale);
  if (auto size = CheckSize(width, height, maxPixels); !size) return size.AsFailure();

  bool hasInks = colors == TJCS_CMYK || colors == TJCS_YCCK;
  Picture picture(width, height);
  // TurboJPEG turns four-ink files into CMYK only, not into RGBA. Both take four bytes a pixel, so
  // the same buffer serves. The scan limit stops progressive files that would keep the decoder
  // busy with endless passes.
  if (tjDecompress2(codec.get(), file.data(), file.size(), picture.pixels.data(), width, 0, height,
                    hasInks ? TJPF_CMYK : TJPF_RGBA, TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS) &&
      !IsHarmlessComplaint(codec.get())) {
    return failure();
  }
  if (hasInks) ConvertInks(picture);
  return picture;
}

struct GObjectRelease {
  void operator()(void* object) const { g_object_unref(object); }
};

// The first picture of those that move.
Result<Picture> DecodeGif(ByteView file, int64_t maxPixels) {
  if (file.size() < 10) return Failure{"damaged GIF"};
  // The header holds width and height as two bytes each, the low one first: 144 and 1 make 400.
  // The length check above covers the last index used here, 9.
  if (auto size = CheckSize(file[6] | file[7] << 8, file[8] | file[9] << 8, maxPixels); !size) {
    return size.AsFailure();
  }
  std::unique_ptr<GdkPixbufLoader, GObjectRelease> loader(gdk_pixbuf_loader_new_with_type("gif", nullptr));
  if (!loader) return Failure{"this system reads no GIFs"};
  bool isWhole = gdk_pixbuf_loader_write(loader.get(), file.data(), file.size(), nullptr);
  // The loader must be closed even after a failed write, before it is released; hence &= on a
  // separate line, which doesn't skip the call as && would.
  isWhole &= bool(gdk_pixbuf_loader_close(loader.get(), nullptr));
  GdkPixbuf* content = isWhole ? gdk_pixbuf_loader_get_pixbuf(loader.get()) : nullptr;
  if (!content) return Failure{"damaged GIF"};
  // The loader keeps ownership of `content`, but the copy made here is ours to release. It has
  // four bytes per pixel whether or not the GIF had alpha, as the row copy below requires.
  std::unique_ptr<GdkPixbuf, GObjectRelease> full(gdk_pixbuf_add_alpha(content, false, 0, 0, 0));
  Picture picture(gdk_pixbuf_get_width(full.get()), gdk_pixbuf_get_height(full.get()));
  const uint8_t* row = gdk_pixbuf_read_pixels(full.get());
  // GdkPixbuf starts with the top row, so three rows go to 2, 1 and 0. The source advances by its
  // rowstride because its rows may be padded.
  for (int y = picture.height; y-- > 0; row += gdk_pixbuf_get_rowstride(full.get())) {
    std::copy_n(row, size_t(picture.width) * 4, picture.Row(y));
  }
  return picture;
}

}  // namespace

Result<Picture> DecodePicture(ByteView file, int64_t maxPixels) {
  if (AsText(file).starts_with(PngStart)) return DecodePng(file, maxPixels);
  if (AsText(file).starts_with(JpegStart)) return DecodeJpeg(file, maxPixels);
  if (AsText(file).starts_with(GifStart)) return DecodeGif(file, maxPixels);
  return Failure{"no PNG, JPEG or GIF picture"};
}

Bytes EncodePng(const Picture& picture) {
  if (picture.IsEmpty()) return {};
  PngImage image;
  image.width = picture.width;
  image.height = picture.height;
  image.format = PNG_FORMAT_RGBA;
  // An upper bound, so one pass is enough. `size` goes in as the room there is and comes back as
  // the bytes written.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  Bytes file(size);
  int bottomUp = -picture.width * 4;
  if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.pixels.data(), bottomUp, nullptr)) {
    return {};
  }
  file.resize(size);
  file.shrink_to_fit();
  return file;
}

Bytes EncodeJpeg(const Picture& picture, int quality) {
  if (picture.IsEmpty()) return {};
  JpegCodec codec(tjInitCompress(), tjDestroy);
  unsigned long size = tjBufSize(picture.width, picture.height, TJSAMP_420);
  Bytes file(size);
  uint8_t* buffer = file.data();
  // NOREALLOC keeps TurboJPEG from replacing memory that belongs to `file`. That works because
  // tjBufSize gave the worst case for the same subsampling; change both together.
  if (tjCompress2(codec.get(), picture.pixels.data(), picture.width, 0, picture.height, TJPF_RGBA, &buffer,
                  &size, TJSAMP_420, quality, TJFLAG_BOTTOMUP | TJFLAG_NOREALLOC)) {
    return {};
  }
  file.resize(size);
  file.shrink_to_fit();
  return file;
}

}  // namespace Engine
