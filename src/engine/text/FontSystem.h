#pragma once
#include <pango/pangocairo.h>

#include <memory>
#include <string_view>

namespace Engine {

template <auto Release>
struct Releaser {
  template <class T>
  void operator()(T* object) const {
    Release(object);
  }
};
template <class T>
using GObjectPtr = std::unique_ptr<T, Releaser<g_object_unref>>;
using FontDescriptionPtr = std::unique_ptr<PangoFontDescription, Releaser<pango_font_description_free>>;

// The fonts as the text library takes them, for layouts and glyph meshes. Internal to this folder.
namespace FontSystem {

PangoContext* Context();
// Of the named font, or of the default one; without a size.
FontDescriptionPtr Describe(std::string_view name);
// Grows when fonts are added.
uint32_t Version();

}  // namespace FontSystem

}  // namespace Engine
