/*
 * Keeps one registry for the process that joins Fontconfig's fonts, Pango's font map and the names
 * by which texts ask for fonts. Adding a file tells Pango and empties the list of names, which the
 * next lookup builds anew. Describe turns a name into a font description: it tries the name, then
 * the default, and appends families for missing characters. The version grows with new files,
 * aliases and defaults, since each can change what a name leads to.
 */
#include "engine/text/Fonts.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangofc-fontmap.h>

#include <filesystem>
#include <set>
#include <unordered_map>

#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/text/FontSystem.h"

namespace Engine {
namespace {

// Lives as long as the process: layouts and textures of other static objects may still need it at its end.
class Registry {
 public:
  static Registry& Get() {
    static Registry* registry = new Registry;
    return *registry;
  }

  // The pango_fc calls need a font map built on Fontconfig, hence the FreeType kind. Map and
  // registry share one configuration, so files added to it reach the map.
  Registry() : config_(FcConfigReference(nullptr)) {
    map_.reset(pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT));
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map_.get()), config_);
    context_.reset(pango_font_map_create_context(map_.get()));
    // Fractions of a pixel are kept here, and hinting is off below, so that a layout's proportions
    // hold when it is drawn in another size.
    pango_context_set_round_glyph_positions(context_.get(), FALSE);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    pango_cairo_context_set_font_options(context_.get(), options);
    cairo_font_options_destroy(options);
  }

  PangoContext* Context() { return context_.get(); }
  uint32_t Version() const { return version_; }

  // Adding the same path again succeeds and leaves the version alone. A new file can bring names
  // that were missing before, so the list is cleared, which also ends the pointers that Find gave
  // out.
  bool AddFile(const std::string& path) {
    if (files_.contains(path)) return true;
    if (!FcConfigAppFontAddFile(config_, reinterpret_cast<const FcChar8*>(path.c_str()))) return false;
    files_.insert(path);
    names_.clear();
    pango_fc_font_map_config_changed(PANGO_FC_FONT_MAP(map_.get()));
    ++version_;
    return true;
  }

  // The target is looked up in Find, not here, so its file may be added later. A second call with
  // the same name replaces the target.
  void AddName(std::string name, std::string font) {
    aliases_[LowerCase(name)] = std::move(font);
    ++version_;
  }

  // Real font names win over aliases. An alias is followed once: if A stands for B and B is itself
  // just an alias, A finds nothing. The result belongs to names_.
  const PangoFontDescription* Find(std::string_view name) {
    if (names_.empty()) ListNames();
    std::string key = LowerCase(name);
    auto found = names_.find(key);
    if (found != names_.end()) return found->second.get();
    auto alias = aliases_.find(key);
    if (alias == aliases_.end()) return nullptr;
    found = names_.find(LowerCase(alias->second));
    return found == names_.end() ? nullptr : found->second.get();
  }

  void SetDefault(std::string name) {
    default_ = std::move(name);
    ++version_;
  }
  const std::string& Default() const { return default_; }

 private:
  void ListNames() {
    FcPattern* all = FcPatternCreate();
    // The listed patterns carry just these properties, so whatever AddNames or Pango reads from
    // them has to be named here.
    FcObjectSet* wanted = FcObjectSetBuild(FC_FAMILY, FC_FULLNAME, FC_POSTSCRIPT_NAME, FC_STYLE, FC_WEIGHT,
                                           FC_SLANT, FC_WIDTH, FC_VARIABLE, nullptr);
    FcFontSet* fonts = FcFontList(config_, all, wanted);
    // A font's own name comes before a family's, and a family means its regular font.
    for (const char* property : {FC_POSTSCRIPT_NAME, FC_FULLNAME}) {
      for (int i = 0; i < fonts->nfont; ++i) AddNames(fonts->fonts[i], property, true);
    }
    for (int i = 0; i < fonts->nfont; ++i) AddNames(fonts->fonts[i], FC_FAMILY, false);
    FcFontSetDestroy(fonts);
    FcObjectSetDestroy(wanted);
    FcPatternDestroy(all);
  }

  // The first font to claim a name keeps it, which is why the order of the calls in ListNames
  // matters. A font can have several names under one property, for instance in several languages,
  // so they are read by index until none is left.
  void AddNames(FcPattern* font, const char* property, bool isOneFont) {
    FcBool isVariable = FcFalse;  // stands for many fonts, which are listed as well
    FcPatternGetBool(font, FC_VARIABLE, 0, &isVariable);
    if (isVariable && isOneFont) return;
    FcChar8* name = nullptr;
    for (int i = 0; FcPatternGetString(font, property, i, &name) == FcResultMatch; ++i) {
      auto& place = names_[LowerCase(reinterpret_cast<const char*>(name))];
      if (place) continue;
      // A single font's description takes over its weight, slant and width. A family's holds
      // nothing but the name, which leaves the rest at normal.
      place.reset(isOneFont ? pango_fc_font_description_from_pattern(font, FALSE)
                            : pango_font_description_new());
      if (!isOneFont) pango_font_description_set_family(place.get(), reinterpret_cast<const char*>(name));
    }
  }

  FcConfig* config_;
  GObjectPtr<PangoFontMap> map_;
  GObjectPtr<PangoContext> context_;
  std::set<std::string> files_;
  std::unordered_map<std::string, FontDescriptionPtr> names_;  // in lower case; listed when first needed
  std::unordered_map<std::string, std::string> aliases_;
  std::string default_ = "NunitoSans-Regular";
  uint32_t version_ = 1;
};

}  // namespace

PangoContext* FontSystem::Context() { return Registry::Get().Context(); }

uint32_t FontSystem::Version() { return Registry::Get().Version(); }

FontDescriptionPtr FontSystem::Describe(std::string_view name) {
  auto& registry = Registry::Get();
  const PangoFontDescription* found = name.empty() ? nullptr : registry.Find(name);
  if (!found) found = registry.Find(registry.Default());
  // A copy, because the registry owns what Find returns and the family is changed below.
  FontDescriptionPtr font(found ? pango_font_description_copy(found) : pango_font_description_new());
  // What the font lacks comes from faces that go well with the interface's. Noto's CJK font has the forms
  // that the system's language asks for, but its arrows and signs are too wide: DejaVu's come first.
  std::string families =
      "Noto Sans,Noto Sans Arabic UI,DejaVu Sans,Noto Sans CJK SC,Droid Sans Fallback,sans";
  // With the family "Nunito Sans" the list starts "Nunito Sans,Noto Sans,Noto Sans Arabic UI", and
  // Pango looks through it in this order for each character.
  if (const char* own = pango_font_description_get_family(font.get()))
    families = std::string(own) + "," + families;
  pango_font_description_set_family(font.get(), families.c_str());
  return font;
}

void Fonts::AddFolder(const std::string& folder) {
  std::error_code error;
  std::vector<std::string> paths;
  for (auto& entry : std::filesystem::directory_iterator(folder, error)) {
    std::string extension = LowerCase(entry.path().extension().string());
    if (extension == ".ttf" || extension == ".otf" || extension == ".ttc")
      paths.push_back(entry.path().string());
  }
  // A folder that can't be opened gives an empty loop and is reported here. A file that fails
  // below is logged and doesn't keep the others out.
  if (error) Logger::Error("Fonts: can't read the folder " + folder + ": " + error.message());
  for (auto& path : paths) {
    if (auto added = AddFile(path); !added) Logger::Error(added.Error());
  }
}

Result<void> Fonts::AddFile(const std::string& path) {
  if (!Registry::Get().AddFile(path)) return Failure{"Fonts: not a font file: " + path};
  return {};
}

void Fonts::AddName(std::string name, std::string font) {
  Registry::Get().AddName(std::move(name), std::move(font));
}

bool Fonts::Has(std::string_view name) { return Registry::Get().Find(name) != nullptr; }

void Fonts::SetDefault(std::string name) { Registry::Get().SetDefault(std::move(name)); }

const std::string& Fonts::Default() { return Registry::Get().Default(); }

}  // namespace Engine
